namespace Corvane.Game.Tests.Screens;

public sealed class MenuTests : IDisposable
{
    private readonly HeadlessGame mGame = new();
    private static readonly List<string> sHeard = [];

    public void Dispose() => mGame.Dispose();

    private abstract class Menu : BaseMenuBehaviour
    {
        public override void OnEscapePressed() => sHeard.Add(Name);
    }

    private sealed class Map : Menu;
    private sealed class Question : Menu;

    [Fact]
    public void The_modal_menu_of_the_highest_priority_takes_the_keys_until_it_is_closed()
    {
        var fabric = new PoolMenuFabric();
        Register<Map>(fabric, isModal: false);
        Register<Question>(fabric, isModal: true);
        MenuManager.MenuFabric = fabric;
        MenuManager.ShowMenu<Question>().Priority = 3;
        MenuManager.ShowMenu<Map>();
        sHeard.Clear();
        Escape();
        MenuManager.CloseMenu<Question>();
        Escape();
        Assert.Equal(["Question", "Map"], sHeard);
        Assert.Equal(1, PoolManager.Instance.FindPool("Question")!.ReadyCount);
    }

    private static void Register<T>(PoolMenuFabric fabric, bool isModal) where T : BaseMenuBehaviour, new()
    {
        var root = new SceneObject(typeof(T).Name);
        root.Add<PoolElement>();
        root.Add<T>(menu => menu.IsModal = isModal);
        PoolManager.Instance.CreatePool(root.Name, new Template(root.Name, root), 1, skipRecharge: false);
        fabric.RegisterPrefabForMenu<T>(root.Name, createPool: false);
    }

    private void Escape()
    {
        mGame.Press("Escape");
        mGame.Run(0.05f);
    }
}
