namespace vorel.Utils.LayerSystem;

/// <summary>
/// Keeps the screens above the game in a stack. Each is a layer: an object with its own camera, one <see cref="IInputReceivable"/>, and
/// direct children whose <see cref="LayerSlice"/>s come and go one after the other. A new layer is drawn above all others and stands far
/// away from them; while parts move, nobody listens to the player.
/// </summary>
public sealed class LayerManager : Behaviour
{
    private const float BASE_HEIGHT = 200, HEIGHT_INC = 3240;            // units, from one depth to the next
    private const float ROOM_INC = 1000;                                 // units, from one opening to the next
    private const float IDLE_Z = -1e6f;                                  // where no layer's camera looks

    public delegate void LayerHandler(SceneObject layer);

    /// <summary>A layer whose parts come or go, with those that still have to finish.</summary>
    private sealed record Transition(SceneObject Layer, IInputReceivable Receivable, bool Removing, List<LayerSlice> Slices);

    private static readonly Comparison<LayerSlice> sFirstFirst = (a, b) => a.InsertionOrder - b.InsertionOrder, sLastFirst = (a, b) => b.InsertionOrder - a.InsertionOrder;

    private static Vector2 sTarget;                                      // pixels
    private static float sTargetOrtographicSize;
    private static bool sReescales;

    private readonly InputManager mInputManager = new();
    private readonly List<SceneObject> mLayersList = [];
    private readonly List<Transition> mTransitioningLayers = [], mTransitionsNow = [];
    private readonly List<IInputReceivable> mRemovalQueue = [];
    private int mCurrentDepth;

    static LayerManager() => ProcessState.OnReset(() => Instance = null!);

    public static LayerManager Instance { get; private set; } = null!;

    /// <summary>Half of what the camera of a layer shows from bottom to top.</summary>
    public static float RequiredOrtographicSize => sTargetOrtographicSize * (sReescales ? MathF.Max(1, ScreenHeight / sTarget.Y / (ScreenWidth / sTarget.X)) : 1);
    /// <summary>What the camera of a layer shows, in units.</summary>
    public static float NormalizedScreenWidth => (float)ScreenWidth / ScreenHeight * NormalizedScreenHeight;
    public static float NormalizedScreenHeight => 2 * RequiredOrtographicSize;
    /// <summary>Units for a pixel of the screen.</summary>
    public static float ScreenWidthNormalizer => NormalizedScreenWidth / ScreenWidth;
    public static float ScreenHeightNormalizer => NormalizedScreenHeight / ScreenHeight;
    public static int ScreenWidth => (int)Screen.Size.X;
    public static int ScreenHeight => (int)Screen.Size.Y;

    /// <summary>Added to the places of all layers, to keep them away from the level.</summary>
    public float XOffset { get; set; }
    public float YOffset { get; set; }
    public float ZOffset { get; set; }

    /// <summary>Off: no layer hears of touches, keys and commands.</summary>
    public bool ListenInputs { get; set; } = true;

    public int LayerCount => mLayersList.Count;

    public event LayerHandler? OnLayerAdd;

    /// <summary>Once, at start-up. On screens that are narrower than the target, layers show more of what is above and below.</summary>
    public static void Initialize(int targetWidth, int targetHeight, float targetOrtographicSize, bool reescale)
    {
        var holder = World.Current.NewObject("LayerManager");
        holder.KeptAcrossScenes = true;
        Instance = holder.Add<LayerManager>();
        (sTarget, sTargetOrtographicSize, sReescales) = (new(targetWidth, targetHeight), targetOrtographicSize, reescale);
    }

    protected override void OnCreated() => World.State.Add("layers", () =>
    {
        var layers = mLayersList.ConvertAll(layer => new { layer.Name, ReceivableOf(layer).ThisCamera.Depth, IsEntering = IsLayerUnderAdding(layer) });
        layers.Reverse();
        return layers;
    });

    // ---- adding

    /// <param name="inputShallNotPass">Nothing below hears of the player's input.</param>
    /// <param name="unstacking">Parts that can both slide and fade come in fading.</param>
    /// <param name="listenOnEffects">Hears of input even while parts of layers move.</param>
    public SceneObject AddLayerOnTop(SceneObject newLayerObj, bool inputShallNotPass, object? dataPack = null, bool unstacking = false, bool listenOnEffects = false, float? forcedDepth = null)
    {
        var receivable = ReceivableOf(newLayerObj);
        if (IsLayerAdded(newLayerObj))
        {
            Log.Warning($"the screen \"{newLayerObj.Name}\" is open already and was not opened again");
            return newLayerObj;
        }
        FinishLeaving(receivable);
        SetUpCamera(newLayerObj, receivable, forcedDepth);
        if (dataPack is not null) receivable.OnDataPackReceived(dataPack);
        foreach (var slice in SlicesOf(newLayerObj)) slice.OnLayerPositionSet();
        mLayersList.Add(newLayerObj);
        mInputManager.RegisterInputReceivableOnTop(receivable, inputShallNotPass, listenOnEffects);
        OrganizeEffects(newLayerObj, receivable, removing: false, unstacking);
        OnLayerAdd?.Invoke(newLayerObj);
        return newLayerObj;
    }

    private static IInputReceivable ReceivableOf(SceneObject layer) =>
        layer.Find<IInputReceivable>() ?? throw new ArgumentException($"\"{layer.Name}\" can't be opened as a screen: it needs a component that is an IInputReceivable");

    /// <summary>One that is wanted again while its parts still go.</summary>
    private void FinishLeaving(IInputReceivable receivable)
    {
        if (mTransitioningLayers.Find(t => t.Receivable == receivable) is not { } leaving) return;
        receivable.RemoveAndDestroy = false;
        Finish(leaving);
    }

    private void SetUpCamera(SceneObject layer, IInputReceivable receivable, float? forcedDepth)
    {
        var camera = receivable.ThisCamera;
        camera.Enabled = true;
        camera.HalfHeight = sTargetOrtographicSize * camera.Viewport.W * receivable.GetOrthographicSizeMultiplier();
        camera.Clears = false;
        camera.Range = ROOM_INC / 2;
        camera.Depth = forcedDepth ?? GetCurrentMaxDepth() + 1;
        layer.Position = GetLayerPosition(camera.Depth) + new Vector3(0, 0, ROOM_INC * mCurrentDepth++);

        var anchored = new List<AnchoredPositioningBehaviour>();
        layer.FindAllBelow(anchored, inactiveToo: true);
        foreach (var widget in anchored) widget.Commit();
    }

    /// <summary>The highest of all cameras that are on.</summary>
    public float GetCurrentMaxDepth() => World.Cameras.All is [.., var front] ? front.Depth : 0;

    public Vector3 GetLayerPosition(float depth) => new(XOffset, depth * HEIGHT_INC + YOffset + BASE_HEIGHT, ZOffset);

    // ---- removing

    /// <param name="destroy">It slides out and ends; otherwise it fades and can be added again.</param>
    public void RemoveLayer(SceneObject layer, bool destroy)
    {
        int index = mLayersList.IndexOf(layer);
        if (index >= 0) RemoveLayer(index, destroy);
    }

    /// <summary>A layer whose parts still come in goes after that.</summary>
    public void RemoveLayer(int index, bool removeAndDestroy)
    {
        var layer = mLayersList[index];
        var receivable = ReceivableOf(layer);
        receivable.RemoveAndDestroy = removeAndDestroy;
        if (IsLayerUnderAdding(layer))
        {
            if (!mRemovalQueue.Contains(receivable)) mRemovalQueue.Add(receivable);
            return;
        }
        TakeOut(layer, receivable);
        OrganizeEffects(layer, receivable, removing: true, unstacking: removeAndDestroy);
    }

    public void RemoveTopLayer(bool destroy) => RemoveLayer(mLayersList.Count - 1, destroy);

    private void TakeOut(SceneObject layer, IInputReceivable receivable)
    {
        mLayersList.Remove(layer);
        mInputManager.UnregisterInputReceivable(receivable);
        if (receivable.RemoveAndDestroy) mCurrentDepth--;
    }

    /// <summary>
    /// At a change of scene: forgets all layers without any effect. Their objects end with the scene; those that outlive it are hidden and told.
    /// </summary>
    public void ClearAllLayers()
    {
        foreach (var layer in mLayersList.ToArray())
        {
            if (!layer)
            {
                mLayersList.Remove(layer);
                continue;
            }
            var receivable = ReceivableOf(layer);
            if (!receivable.ShouldRemoveOnClean()) continue;
            receivable.RemoveAndDestroy = true;
            TakeOut(layer, receivable);
            receivable.OnLayerEffectStarted(removing: true);
            if (mTransitioningLayers.TrueForAll(t => t.Receivable != receivable)) mTransitioningLayers.Add(new(layer, receivable, true, []));
        }
        foreach (var dropped in mTransitioningLayers.FindAll(t => !t.Layer || t.Receivable.ShouldRemoveOnClean()))
        {
            mTransitioningLayers.Remove(dropped);
            dropped.Receivable.Hold.LetGo(Holds.All);
            if (!dropped.Layer || !dropped.Layer.GetRoot().KeptAcrossScenes) continue;
            Hide(dropped.Layer, dropped.Receivable);
            dropped.Receivable.OnHiddenBySceneChange();
        }
        mRemovalQueue.Clear();
        UpdateInputBlock();
    }

    // ---- what is there

    public SceneObject? GetCurrentTopLayer() => mLayersList.Count > 0 ? mLayersList[^1] : null;
    public bool IsLayerAdded(SceneObject layer) => mLayersList.Contains(layer);
    /// <summary>Parts of some layer come or go, on the game's time.</summary>
    public bool AreLayersMoving => mTransitioningLayers.Count > 0;
    public bool IsLayerUnderAdding(SceneObject layer) => mTransitioningLayers.Exists(t => !t.Removing && ReferenceEquals(t.Layer, layer));

    // ---- input

    /// <summary>For whoever wants to hear of input without being a layer.</summary>
    public void RegisterInputReceivableOnTop(IInputReceivable receivable, bool inputShallNotPass, bool listenOnEffects) =>
        mInputManager.RegisterInputReceivableOnTop(receivable, inputShallNotPass, listenOnEffects);

    public void UnregisterInputReceivable(IInputReceivable receivable) => mInputManager.UnregisterInputReceivable(receivable);

    /// <summary>Holds until the next layer comes or goes.</summary>
    public void ForceInputBlockValue(bool value) => mInputManager.IsInputBlocked = value;

    private void UpdateInputBlock() => mInputManager.IsInputBlocked = mTransitioningLayers.Exists(static t => t.Layer && t.Layer.Active);

    // ---- parts that come and go

    private static List<LayerSlice> SlicesOf(SceneObject layer)
    {
        var slices = new List<LayerSlice>();
        foreach (var child in layer.Children)
            if (child.Find<LayerSlice>() is { } slice) slices.Add(slice);
        return slices;
    }

    private void OrganizeEffects(SceneObject layer, IInputReceivable receivable, bool removing, bool unstacking)
    {
        receivable.OnLayerEffectStarted(removing);
        if (!removing) receivable.Hold.Take(receivable.Holds, layer);
        var slices = SlicesOf(layer);
        slices.Sort(removing ? sLastFirst : sFirstFirst);
        foreach (var slice in slices)
        {
            slice.Init(removing, unstacking);
            if (removing) slice.InsertionOrder = LayerSlice.FIRST;       // all leave together
        }
        mTransitioningLayers.Add(new(layer, receivable, removing, slices));
        UpdateInputBlock();
    }

    protected override void OnFrame()
    {
        if (ListenInputs) mInputManager.Update(Clock.Delta);
        if (mTransitioningLayers.Count == 0) return;
        mTransitionsNow.Clear();
        mTransitionsNow.AddRange(mTransitioningLayers);
        foreach (var transition in mTransitionsNow)
        {
            try { Advance(transition); }
            catch (Exception e)
            {
                Log.Error($"the screen \"{transition.Layer.Name}\", while it {(transition.Removing ? "leaves" : "comes in")}", e);
                transition.Slices.Clear();                               // or the game would wait for it for ever
            }
        }
    }

    private void Advance(Transition transition)
    {
        if (!mTransitioningLayers.Contains(transition)) return;          // one before it has cleared them all
        if (!transition.Layer)
        {
            mTransitioningLayers.Remove(transition);
            transition.Receivable.Hold.LetGo(Holds.All);
            UpdateInputBlock();
            return;
        }
        if (transition.Receivable.HasStarted) UpdateFirstGroup(transition.Slices);
        if (transition.Slices.Count == 0) Finish(transition);
    }

    private static void UpdateFirstGroup(List<LayerSlice> slices)
    {
        if (slices.Count == 0) return;
        int order = slices[0].InsertionOrder, kept = 0, at = 0;
        for (; at < slices.Count && slices[at].InsertionOrder == order; at++)
            if (slices[at] && !slices[at].UpdateSlice(Clock.Delta)) slices[kept++] = slices[at];
        slices.RemoveRange(kept, at - kept);
    }

    private void Finish(Transition transition)
    {
        var (layer, receivable, removing, _) = transition;
        mTransitioningLayers.Remove(transition);
        if (removing) PutAway(layer, receivable);
        UpdateInputBlock();
        if (!removing && mRemovalQueue.Remove(receivable)) RemoveLayer(layer, receivable.RemoveAndDestroy);
        receivable.OnLayerEffectFinished(removing);
    }

    private static void PutAway(SceneObject layer, IInputReceivable receivable)
    {
        if (receivable.RemoveAndDestroy)
        {
            receivable.OnBeforeLayerDestroyed();
            layer.Destroy();
        }
        Hide(layer, receivable);
    }

    private static void Hide(SceneObject layer, IInputReceivable receivable)
    {
        receivable.Hold.LetGo(Holds.All);
        var slices = new List<LayerSlice>();
        layer.FindAllBelow(slices);
        foreach (var slice in slices) slice.Reset();
        receivable.ThisCamera.Enabled = false;
        receivable.ThisCamera.Depth = -1;
        layer.Position = layer.Position with { Z = IDLE_Z };             // the next layer may get its place
    }
}
