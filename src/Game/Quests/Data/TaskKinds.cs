using System.Text;
using vorel.Corvane.Props;

/// <summary>Reach a place: something in the scene ends it.</summary>
public sealed class TaskTriggerData : TaskData
{
    public override string DefaultText => "Reach Specific Area";
    public override int GetAmount() => 1;
}

/// <summary>Win in a challenge room.</summary>
public sealed class TaskChallengeData : TaskData
{
    public override string DefaultText => "Complete the Challenge";
    public override int GetAmount() => 1;
}

/// <summary>Have so many of an item. Whoever sells them falls back.</summary>
public sealed class TaskCollectData : TaskData
{
    [Content] private AbstractItem _item = null!;
    [Content] private int _amount = 1;
    [Content("who drops it")] private List<ClassReference> _enemies = [];

    private ItemAmount? mItemToCollect;

    public TaskCollectData() { }

    public TaskCollectData(ItemAmount items) => (_item, _amount) = (items.Item, items.Amount);

    public ItemAmount ItemToCollect => mItemToCollect ??= new(_item, _amount);
    public override string DefaultText => MakeText("TASK_COLLECT", _item.ItemName, $"{_amount}", _item.ItemName);
    public override int GetAmount() => _amount;
    public override int IncrementProgressByAmount(int currentProgress, int amount) => Math.Min(_amount, InventoryManager.AmountOfItem(_item));
    public override int? CountDoneBefore() => InventoryManager.AmountOfItem(_item);

    public IReadOnlyList<ClassReference> EnemyList => _enemies;
    public void AddEnemy(Type type) => _enemies.Add(new(type));

    /// <summary>Gives back how many there were.</summary>
    public int RemoveAllEnemies(Predicate<ClassReference> matches) => _enemies.RemoveAll(matches);
}

public sealed class TaskDestroyPropData : TaskData
{
    [Content("any of this class or of one derived from it")] private ClassReference _target = null!;

    [Content] public int Amount { get; private set; } = 1;

    public ClassReference Target => _target;
    public Type? TargetProp => _target.Type;
    public override int GetAmount() => Amount;

    /// <summary>In this scene. Before its room has woken, a prop has no life yet.</summary>
    public override int? CountDoneBefore()
    {
        var props = new List<BaseGroundProp>();
        World.Current.FindAll(props);
        return props.FindAll(prop => TargetProp?.IsInstanceOfType(prop) == true && prop.LifeInitialized > 0 && prop.GetIsDestroyed()).Count;
    }

    public override string DefaultText
    {
        get
        {
            string? name = TargetProp is { } prop ? GameTexts.Props.Names.GetValueOrDefault(prop) : null;
            return MakeText("TASK_DESTROYPROP", name, $"{Amount}", name ?? "???");
        }
    }
}

/// <summary>Talk to somebody, or look at something; a script may also count other deeds.</summary>
public sealed class TaskInteractData : TaskData
{
    [Content("whom or what; unless set, a script counts")] private ClassReference? _target;
    [Content("what is said then")] private DialogProperties[] _dialog = [];
    [Content("what is handed over")] private ItemAmount[] _takes = [];

    private TaskCollectData[]? mCollectTasks;

    [Content] public int Amount { get; private set; } = 1;

    public ClassReference? Target => _target;
    public Type? TargetType => _target?.Type;
    public DialogProperties[] TaskDialog => _dialog;
    public bool IsDelivery => _takes.Length > 0;
    public TaskCollectData[] CollectTasks => mCollectTasks ??= Array.ConvertAll(_takes, items => new TaskCollectData(items));
    public override int GetAmount() => Amount;

    public override string DefaultText
    {
        get
        {
            string? name = GameConfigurations.Instance.DialogSpeakers.TryGetSpeaker(TargetType, out var speaker) ? speaker.Name : null;
            return MakeText("TASK_INTERACT", name, name ?? "???");
        }
    }

    protected override void OnAuthored(Action<string> complain)
    {
        base.OnAuthored(complain);
        AbstractItem.ComplainOfAmounts("takes", _takes, complain);
    }
}

public sealed class TaskKillData : TaskData
{
    [Content("any of exactly these classes")] private ClassReference[] _enemies = [];

    [Content] public int Amount { get; private set; } = 1;

    public ClassReference[] EnemyType => _enemies;
    public override int GetAmount() => Amount;

    public bool Contains(Type enemyType)
    {
        foreach (var enemy in _enemies)
            if (enemy.Type == enemyType) return true;
        return false;
    }

    public override string DefaultText =>
        GameTexts.Language == LanguageCode.AR && _enemies.Length == 0 ? GameTexts.GetText("TASK_KILL", LocalizationSheets.Default)
        : MakeText("TASK_KILL", _enemies is [var first, ..] ? NameOf(first) : null, $"{Amount}", ListNames());

    /// <summary>"A", "A and B", "A, B and C".</summary>
    private string ListNames()
    {
        var names = new StringBuilder();
        for (int i = 0; i < _enemies.Length; i++)
            names.Append(i == 0 ? "" : i < _enemies.Length - 1 ? ", " : " and ").Append(NameOf(_enemies[i]) ?? "???");
        return names.ToString();
    }

    private static string? NameOf(ClassReference enemy) => enemy.Type is { } type ? GameTexts.Enemies.Name.GetValueOrDefault(type) : null;

    protected override void OnAuthored(Action<string> complain)
    {
        base.OnAuthored(complain);
        if (_enemies.Length == 0) complain("names no enemies");
    }
}
