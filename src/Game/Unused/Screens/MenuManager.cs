namespace vorel.Utils;

/// <summary>
/// Opens menus by their class and closes them again. Only the modal menu of the highest priority hears of keys, or all menus if none is modal.
/// Full screens are layers instead: <see cref="LayerManager"/>.
/// </summary>
public static class MenuManager
{
    private static readonly List<BaseMenuBehaviour> sMenusInstances = [];
    private static MenuManagerBehaviour? sUpdater;

    static MenuManager() => ProcessState.OnReset(() =>
    {
        sMenusInstances.Clear();
        sUpdater = null;
        MenuFabric = null;
    });

    /// <summary>Creates the menus; must be set before the first one is shown.</summary>
    public static IMenuFabric? MenuFabric { get; set; }

    private static IMenuFabric Fabric => MenuFabric ?? throw new InvalidOperationException($"nobody makes menus yet: set {nameof(MenuManager)}.{nameof(MenuFabric)} first");

    public static T ShowMenu<T>(params object[] parameters) where T : BaseMenuBehaviour
    {
        if (!sUpdater)
        {
            var holder = World.Current.NewObject(nameof(MenuManager));
            holder.KeptAcrossScenes = true;
            sUpdater = holder.Add<MenuManagerBehaviour>();
        }
        var menu = Fabric.Create<T>();
        sMenusInstances.Add(menu);
        menu.OnShowMenu(parameters);
        return menu;
    }

    /// <summary>The oldest of exactly this class, if there is one.</summary>
    public static void CloseMenu<T>() where T : BaseMenuBehaviour
    {
        if (sMenusInstances.Find(menu => menu.GetType() == typeof(T)) is { } found) CloseMenu(found);
    }

    public static void CloseMenu(BaseMenuBehaviour menu)
    {
        if (!sMenusInstances.Remove(menu)) return;
        menu.OnRemoveMenu();
        Fabric.Destroy(menu);
    }

    internal static void Update()
    {
        sMenusInstances.RemoveAll(static menu => menu.IsDestroyed);
        BaseMenuBehaviour? top = null;
        foreach (var menu in sMenusInstances)
            if (menu.IsModal && (!top || menu.Priority >= top.Priority)) top = menu;
        if (top) top.UpdateRespectingModal();
        else
            foreach (var menu in sMenusInstances.ToArray()) menu.UpdateRespectingModal();
    }
}

public sealed class MenuManagerBehaviour : Behaviour
{
    protected override void OnFrame() => MenuManager.Update();
}

public abstract class BaseMenuBehaviour : Behaviour
{
    [Content("menus below hear of no keys")] public bool IsModal { get; set; }
    [Content("decides between modal menus")] public int Priority { get; set; }

    public virtual void OnShowMenu(object[] parameters) { }
    public virtual void OnRemoveMenu() { }
    public virtual void OnEscapePressed() { }

    public virtual void UpdateRespectingModal()
    {
        if (World.Input.IsReleased(Key.Escape)) OnEscapePressed();
    }
}

public interface IMenuFabric
{
    T Create<T>() where T : BaseMenuBehaviour;
    void Destroy(BaseMenuBehaviour menu);
}

/// <summary>Takes menus out of pools, and gives them back.</summary>
public sealed class PoolMenuFabric : IMenuFabric
{
    private readonly Dictionary<Type, string> mPaths = [];

    public void RegisterPrefabForMenu<T>(string path, bool createPool) where T : BaseMenuBehaviour
    {
        mPaths.Add(typeof(T), path);
        if (createPool) PoolManager.Instance.CreatePool(path, 1, skipRecharge: false);
    }

    public T Create<T>() where T : BaseMenuBehaviour =>
        PoolManager.Instance.Pop(mPaths[typeof(T)]).Alive()?.Find<T>() ?? throw new InvalidOperationException($"the pool \"{mPaths[typeof(T)]}\" gave no {typeof(T).Name}");

    public void Destroy(BaseMenuBehaviour menu) => menu.Find<PoolElement>()!.OnPoolElementActionFinished();
}
