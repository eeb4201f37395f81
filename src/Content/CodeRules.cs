using vorel.Corvane.Props;
using vorel.Corvane.PushableObject;
using PoolTemplates = vorel.Utils.PoolTemplates;

namespace Corvane.Content;

/// <summary>Holds code and content against each other where one names the other: templates of pools, methods that clips call, and clips and names of enemies.</summary>
internal static class CodeRules
{
    public static void CheckPools(ContentLibrary library, string source, Mistakes mistakes)
    {
        foreach (string path in PoolTemplates.Missing(library))
            mistakes.Add(Path.Combine(source, "templates"), 0, $"a pooled class needs the template \"{path}\"{Spelling.Suggest(path, library.AllTemplates.Names)}");
    }

    /// <summary>
    /// An event must be heard beside at least one animator that plays its figure; elsewhere the figure may be mere scenery. For a figure
    /// that only code puts up, any component will do. Two that hear it beside the same animator would do the same thing twice.
    /// </summary>
    public static void CheckClipEvents(ContentLibrary library, IEnumerable<SceneBuilder> scenes, string source, Mistakes mistakes)
    {
        var roots = library.AllTemplates.All.Select(template => template.Root).Concat(scenes.SelectMany(scene => scene.Roots));
        var listeners = roots.SelectMany(ListenersBelow).ToLookup(pair => pair.Figure, pair => pair.Classes);
        Type[] components = [.. TextCheck.Game.GetTypes().Where(type => type.IsAssignableTo(typeof(Component)))];
        foreach (var figure in library.FigureNames.Select(name => library.FindFigure(name)!))
        {
            Type[] classes = listeners.Contains(figure.Name) ? [.. listeners[figure.Name].SelectMany(beside => beside).Distinct()] : components;
            var calls = figure.Clips.Values.SelectMany(clip => clip.Events.Select(call => (Clip: clip.Name, call.Method, call.Argument)));
            foreach (var (clip, method, argument) in calls.DistinctBy(call => (call.Method, call.Argument)))
            {
                if (!classes.Any(type => NamedCalls.Hears(type, method, argument)))
                    mistakes.Add(ClipFileOf(figure, source), 0, $"the clip \"{clip}\" calls {method}({argument}), but no component beside an animator of {figure.Name} has such a public method");
                var heardBy = listeners[figure.Name].Select(beside => Array.FindAll(beside, type => NamedCalls.Hears(type, method, argument))).FirstOrDefault(hearing => hearing.Length > 1);
                if (heardBy is not null)
                    mistakes.Add(ClipFileOf(figure, source), 0, $"the clip \"{clip}\" calls {method}({argument}) on {string.Join(" and ", heardBy.Select(type => type.Name))} of one object: only one may have it");
            }
        }
    }

    /// <summary>
    /// A class of things in levels must be met somewhere: in a scene, or in a template that code brings in. All enemies are in "gallery foes".
    /// A speaker needs no body.
    /// </summary>
    public static void CheckEverythingStands(ContentLibrary library, IEnumerable<SceneBuilder> scenes, string source, Mistakes mistakes)
    {
        Type[] kinds =
        [
            typeof(AbstractEnemy), typeof(BehaviourWithLifetime), typeof(AbstractChallenge), typeof(AbstractNPC_Interactable), typeof(AbstractTaskReceiver), typeof(IGate),
            typeof(AbstractPuzzleSummon), typeof(IWarnableElement), typeof(AbstractPushableObject), typeof(Pushable), typeof(SpikedBlock), typeof(Wall),
        ];
        var brought = library.AllTemplates.All.Where(template => template.Name.StartsWith("Prefabs/", StringComparison.Ordinal)).Concat(library.TemplatesWith<AbstractEnemy>());
        List<Component> components = [];
        foreach (var root in brought.Select(template => template.Root).Concat(scenes.SelectMany(scene => scene.Roots))) root.FindAllBelow(components, inactiveToo: true);
        var standing = components.Select(component => component.GetType()).ToHashSet();
        foreach (var type in TextCheck.Game.GetTypes().Where(type => !type.IsAbstract && kinds.Any(type.IsAssignableTo)))
            if (!standing.Any(type.IsAssignableFrom) && library.FindAsset<Speaker>(type.Name) is null)
                mistakes.Add(Path.Combine(source, "scenes"), 0, $"the class {type.Name} stands nowhere: put it into a level or a gallery");
    }

    /// <summary>States exist only in a living enemy, so each one is made once, in a world of its own.</summary>
    public static void CheckEnemies(ContentLibrary library)
    {
        var writer = Log.Writer;
        Log.Writer = line => { if (line.Level != LogLevel.Error) writer(line); };        // errors are told with their place, below
        using var world = new World(library);
        foreach (var template in library.TemplatesWith<AbstractEnemy>())
        {
            void Complain(string text) => library.AllTemplates.Complain(template, text);
            var enemy = template.Copy().Find<AbstractEnemy>()!;
            if (template.Root.FindBelow<FigureTree>(inactiveToo: true) is { Figure: { Clips.Count: 0 } still }) Complain($"the drawing {still.Name} has no clips: give it a {still.Name}.json, or those of another drawing with data-clips=\"...\"");
            else enemy.CheckClips(Complain);
            if (enemy.IsFake() && !enemy.AvoidsHook && !enemy.FindBelow<Anchor_Enemy>(inactiveToo: true)) Complain("it is too heavy for the hook, which would fly through it: its CombatCollider needs an Anchor_Enemy");
            if ((enemy as ISpecialEnemy)?.NameKey is { } key && !GameTexts.HasText(key, LocalizationSheets.Default)) Complain($"its name is missing: texts/Default.csv has no \"{key}\"");
            foreach (string error in Log.TakeErrors()) Complain(error.Split('\n')[0]);
        }
        Log.Writer = writer;
    }

    private static IEnumerable<(string Figure, Type[] Classes)> ListenersBelow(SceneObject root)
    {
        var animators = new List<Animator>();
        root.FindAllBelow(animators, inactiveToo: true);
        foreach (var animator in animators)
            if (animator.Object.FindBelow<FigureTree>(inactiveToo: true) is { } tree)
                yield return (tree.Figure.Name, Array.ConvertAll(animator.Object.Components.ToArray(), component => component.GetType()));
    }

    private static string ClipFileOf(Figure figure, string source) =>
        Directory.EnumerateFiles(source, Path.GetFileName(figure.Name) + ".json", SearchOption.AllDirectories).FirstOrDefault() ?? figure.Name;
}
