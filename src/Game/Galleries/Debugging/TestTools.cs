// Keys and buttons that let a developer try something where he stands. Nothing in the game uses them.

/// <summary>Space drops an item.</summary>
public sealed class DummyDropper : Behaviour
{
    [Content] private AbstractItem _item = null!;

    protected override void OnFrame()
    {
        if (World.Input.IsPressed(Key.Space)) DropItemManager.DropSingleItem(new(_item, 1), Object.Position, callDropItemEvent: false);
    }
}

/// <summary>B spawns a slug.</summary>
public sealed class TesteSpawner : Behaviour
{
    protected override void OnFrame()
    {
        if (World.Input.IsPressed(Key.B)) SpawnerManager.SpawnEnemy<Enemy_Slug_Regular>(Object.Position);
    }
}

/// <summary>5 of the keypad shows the card of a new quest, 6 closes it.</summary>
public sealed class TestNewQuest : Behaviour
{
    [Content("one of them is drawn, but never the last")] private QuestData[] _questDatas = [];

    protected override void OnFrame()
    {
        var card = NewQuestView.Instance;
        if (World.Input.IsPressed(Key.Pad5))
        {
            card.SetQuest(_questDatas[RandomSource.Range(0, _questDatas.Length - 1)]);
            LayerManager.Instance.AddLayerOnTop(card.Object, inputShallNotPass: true);
        }
        if (World.Input.IsPressed(Key.Pad6)) card.Close();
    }
}

/// <summary>The life bar of bosses: on the keypad, 1 fills it, 2 and 3 attach it to the HUD and detach it, 4 and 5 take life.</summary>
public sealed class InputTest : Behaviour
{
    private const int FULL = 500;

    private int mLife;

    protected override void OnFrame()
    {
        var bar = BigLifeBar.Instance;
        if (World.Input.IsPressed(Key.Pad1))
        {
            mLife = FULL;
            bar.FillWhole();
            bar.SetShown(true);
            Log.Info("Fill");
        }
        if (World.Input.IsPressed(Key.Pad2))
        {
            bar.AttachToHud();
            Log.Info("Attached to hud");
        }
        if (World.Input.IsPressed(Key.Pad3))
        {
            bar.DetachFromHud();
            Log.Info("Dettached from hud");
        }
        if (World.Input.IsPressed(Key.Pad4)) Lose(60);
        if (World.Input.IsPressed(Key.Pad5)) Lose(100);
    }

    private void Lose(int life)
    {
        if (mLife <= 0) return;
        mLife -= life;
        BigLifeBar.Instance.AnimateLifeChange(mLife, FULL);
        Log.Info($"Lose {life} life");
    }
}

/// <summary>Puts the page of the menu on its object between some places, for buttons.</summary>
public sealed class ModulePositioner : Behaviour
{
    [Content] public SceneObject LeftAnchor { get; private set; } = null!;
    [Content] public SceneObject MiddleAnchor { get; private set; } = null!;
    [Content] public SceneObject RightAnchor { get; private set; } = null!;

    public void AlignToLeft() => Align(LeftAnchor);
    public void AlignToMiddle() => Align(MiddleAnchor);
    public void AlignToRight() => Align(RightAnchor);
    public void AlignToMiddleRight() => Align(MiddleAnchor, RightAnchor);

    private void Align(params SceneObject[] anchors)
    {
        var sum = Vector3.Zero;
        foreach (var anchor in anchors) sum += anchor.Position;
        Object.Position = sum / anchors.Length;
    }
}
