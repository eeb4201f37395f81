/// <summary>"gallery": a button for each developer scene.</summary>
public sealed class GalleryList : Behaviour
{
    private const string BUTTON = "gallery screens button", GALLERIES = "gallery ";

    protected override void OnFirstFrame()
    {
        // The prefix ends in a blank, so the scene "gallery" itself gets no button.
        foreach (string scene in World.Content.SceneNames.Where(name => name.StartsWith(GALLERIES, StringComparison.Ordinal)).NewOrderBy(name => name))
        {
            var button = World.Content.Template(BUTTON).Copy(parent: Object).Find<SelectableButton>()!;
            // "gallery gates" becomes "gates", as name and as label.
            button.Object.Name = button.TextMesh!.Text = scene[GALLERIES.Length..];
            // Each round has its own variable, so each button loads its own scene.
            button.OnClick.Happened += () => LoadingManager.LoadAnotherScene(scene);
        }
    }
}
