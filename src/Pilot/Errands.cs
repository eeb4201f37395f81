using System.Globalization;
using vorel.Corvane.Props;

namespace Corvane.Pilot;

/// <summary>The steps that have a target. On the way there the pilot reads what is shown, and fights what is in the way.</summary>
internal sealed class Errands(Pad pad, Walker walker, Angler angler, Wayfinder wayfinder, Fighter fighter)
{
    private const float ARRIVED_WITHIN = 40, STANDS_WITHIN = 6, ON_A_RING_WITHIN = 130, BLOW_REACH = 120, BEHIND_A_BOX = 130;       // units
    private const float TALKS_WITHIN = 0.65f;                                            // of the target's range
    private const float CHARGE_TIME = 2.5f, ANSWER_TIME = 0.5f, REST_TIME = 0.2f;        // seconds

    /// <summary>What must be done before anything else; null when the hero is free.</summary>
    public Frames? Distraction()
    {
        if (Sight.IsMenuOpen) return pad.Press(Commands.BACK_COMMAND, ANSWER_TIME);
        if (Sight.IsInterrupted) return pad.ReadOn();
        return fighter.EnemyInTheWay.Alive() is { } enemy ? fighter.Attack(enemy.Object) : fighter.Escape();
    }

    /// <summary>Also ends when the way has led into another scene.</summary>
    public Frames Approach(Func<Vector3> place, float reach, Func<bool>? isCloseEnough = null)
    {
        var hero = Sight.Hero;
        while (hero)
        {
            var distraction = Distraction();
            if (distraction is null && Sight.DistanceTo(place()) <= reach && Sight.IsHeroIdle && isCloseEnough?.Invoke() != false) break;
            foreach (var frame in distraction ?? wayfinder.MoveTowards(place(), reach)) yield return frame;
        }
        pad.Stand();
    }

    public Frames GoTo(string name)
    {
        var (hero, place) = (Sight.Hero, Sight.FindPlace(name));
        foreach (var frame in Approach(() => place, ARRIVED_WITHIN)) yield return frame;
        if (hero) yield break;
        foreach (var frame in pad.Read()) yield return frame;
    }

    /// <summary>Where a few units matter: he comes to rest, and corrects.</summary>
    public Frames StandAt(string name)
    {
        var place = Sight.FindPlace(name);
        foreach (var frame in Approach(() => place, ARRIVED_WITHIN)) yield return frame;
        while (Sight.DistanceTo(place) > STANDS_WITHIN)
        {
            pad.Steer(Sight.WayTo(place));
            yield return default;
            pad.Stand();
            foreach (var frame in Pad.Wait(REST_TIME)) yield return frame;
        }
    }

    public Frames TalkTo(SceneObject target) => Use(target, hasAnswered: () => !Sight.IsHeroIdle).Concat(pad.Read());

    public Frames Open(SceneObject target)
    {
        var chest = target.Find<Chest>().Alive() ?? throw new PlayFailure("that is no chest");
        if (chest.ObjectProgression.Alive() is { IsCompleted: true }) return [];
        bool hasOpened = false;
        chest.EventOpened += () => hasOpened = true;
        return Use(target, () => hasOpened).Concat(WaitForDrops());
    }

    private Frames Use(SceneObject target, Func<bool> hasAnswered)
    {
        float range = target.Find<InteractableGameObject>().Alive()?.InteractableRange ?? throw new PlayFailure("nobody can use that, or talk to it");
        do
        {
            // It may answer while a bubble has caught him.
            foreach (var frame in Approach(() => target.Position, range * TALKS_WITHIN, () => hasAnswered() || Sight.NearestInteractable == target)) yield return frame;
            if (hasAnswered()) yield break;
            foreach (var frame in pad.Press(Commands.TALK, ANSWER_TIME)) yield return frame;
        }
        while (!hasAnswered());
    }

    /// <summary>They fly to the hero by themselves.</summary>
    public Frames WaitForDrops()
    {
        while (Sight.InRoom<ItemBehaviour_Base>().Any(drop => drop.IsDropped))
            foreach (var frame in Distraction() ?? pad.ReadOn()) yield return frame;
        foreach (var frame in pad.Read()) yield return frame;
    }

    /// <summary>The last fight is over when the game's ending begins.</summary>
    public Frames Fight() => fighter.ClearRoom().Concat(WaitForDrops()).TakeWhile(_ => World.Current.SceneName != Constants.SceneNames.END);

    /// <summary>One blow; at what breaks, as many as it takes.</summary>
    public Frames Strike(SceneObject target)
    {
        var prop = BreakableOf(target);
        do
        {
            foreach (var frame in Approach(() => target.Position, BLOW_REACH)) yield return frame;
            if (target.Find<LeverNormal>() is { IsLeverOn: true } and not LeverNormalChangingLevers) yield break;       // a blow in a fight has thrown it over already
            foreach (var frame in fighter.Blow(target.Position)) yield return frame;
        }
        while (prop && !prop.GetIsDestroyed());
        foreach (var frame in prop == null ? [] : WaitForDrops()) yield return frame;
    }

    private static BaseGroundProp? BreakableOf(SceneObject target) => target.Find<BaseGroundProp>().Alive() is { IsDestroyable: true } prop ? prop : null;

    public Frames ChargeAt(SceneObject target)
    {
        foreach (var frame in Approach(() => target.Position, Fighter.STRIKE_REACH)) yield return frame;
        pad.Set(Commands.ATTACK_COMMAND, true);
        foreach (var frame in Pad.Wait(CHARGE_TIME)) yield return frame;
        pad.Steer(Sight.WayTo(target.Position));
        pad.Set(Commands.ATTACK_COMMAND, false);
        foreach (var frame in Pad.Wait(ANSWER_TIME)) yield return frame;
    }

    /// <summary>"BOX to PLACE": first east or west, then north or south.</summary>
    public Frames Push(string text)
    {
        if (text.Split(" to ") is not [var name, var place]) throw new PlayFailure("write: push BOX to PLACE");
        var (box, goal) = (Sight.Find(name), Sight.FindPlace(place));
        return PushAlong(Vector3.UnitX, box, goal).Concat(PushAlong(Vector3.UnitZ, box, goal));
    }

    private Frames PushAlong(Vector3 axis, SceneObject box, Vector3 goal)
    {
        float way = Vector3.Dot(goal - box.Position, axis);
        if (MathF.Abs(way) <= ARRIVED_WITHIN / 2) yield break;
        var direction = axis * MathF.Sign(way);
        bool IsOnTheWay() => Vector3.Dot(goal - box.Position, direction) > ARRIVED_WITHIN / 2 && !Sight.IsInterrupted;
        do
        {
            foreach (var frame in Approach(() => box.Position - direction * BEHIND_A_BOX, ARRIVED_WITHIN / 2)) yield return frame;
            while (IsOnTheWay() && Vector3.Dot(box.Position - Sight.Hero.Position, direction) > 0)         // else he has slipped past it
            {
                pad.Steer(direction);
                yield return default;
            }
        }
        while (IsOnTheWay());
    }

    /// <summary>One cast; at a ring or at what breaks, as many as it takes.</summary>
    public Frames Hook(SceneObject target)
    {
        var ring = target.FindBelow<HatchRegular>();
        bool hasCast = false;
        bool IsDone() => BreakableOf(target).Alive()?.GetIsDestroyed() ?? (ring ? Sight.DistanceTo(Sight.LandingOf(ring)) < ON_A_RING_WITHIN : hasCast);
        while (!IsDone())
            foreach (var frame in Distraction() ?? angler.CastOrApproach(target, () => hasCast = true)) yield return frame;
    }

    public Frames Take(AbstractLure lure)
    {
        while (GameStateManager.ActiveGameState!.SelectedLure != lure)
            foreach (var frame in Sight.IsInterrupted ? pad.ReadOn() : pad.Press(Commands.SETTINGS_COMMAND, ANSWER_TIME)) yield return frame;
    }

    /// <summary>Until one fish has been on the reel.</summary>
    public Frames Fish(SceneObject spot)
    {
        var shoal = spot.Find<Puzzle_Shoal>().Alive() ?? throw new PlayFailure("that is no shoal");
        while (!Angler.IsReeling)
        {
            var move = Distraction() ?? (shoal.ActualFish.Alive() is { IsAboveWater: true } fish ? angler.CastOrApproach(fish.Object) : null);
            if (move is null) walker.SteerTowards(spot.Position);
            foreach (var frame in move ?? [default]) yield return frame;
        }
        foreach (var frame in angler.Reel().Concat(pad.Read()).Concat(WaitForDrops())) yield return frame;
    }

    /// <summary>On the open travel page. The hub is listed in every region.</summary>
    public Frames TravelTo(string scene)
    {
        if (!Sight.IsMenuOpen) throw new PlayFailure("the travel page isn't open: talk to a whirlpool first");
        var (hero, page) = (Sight.Hero, MenuView.Instance.GetModule<WaypointModule>());
        int wanted = page.ActiveTabsList.FindIndex(tab => tab.Region == World.Current.Content.Asset<AreaData>(scene).Region);
        while (page.IsSelectingSideTabs && wanted >= 0 && page.ActiveTabsList.IndexOf(page.SelectedTab) is var shown && shown != wanted)
            foreach (var frame in pad.Press(shown < wanted ? Commands.DOWN_COMMAND : Commands.UP_COMMAND, ANSWER_TIME)) yield return frame;
        while (Sight.IsMenuOpen)
        {
            bool confirms = !page.SelectedElement || page.SelectedElement.DstArea.SceneName == scene;
            foreach (var frame in pad.Press(confirms ? Commands.TALK : Commands.DOWN_COMMAND, ANSWER_TIME)) yield return frame;
        }
        while (hero) yield return default;
        foreach (var frame in pad.Read()) yield return frame;
    }

    /// <summary>"ITEM", or "ITEM AMOUNT": as many as he lacks. On the open page of a store, through its rows to and fro. Then he leaves the store.</summary>
    public Frames Buy(string text)
    {
        if (!Sight.IsMenuOpen) throw new PlayFailure("no store is open: talk to its merchant first");
        string[] words = text.Split(' ');
        var item = World.Current.Content.Asset<AbstractItem>(words[0]);
        int owned = InventoryManager.AmountOfItem(item);
        bool IsSupplied() => words.Length > 1 ? InventoryManager.AmountOfItem(item) >= int.Parse(words[1], CultureInfo.InvariantCulture)
            : InventoryManager.AmountOfItem(item) != owned;      // the fourth piece of a heart takes the others along
        var panel = MenuView.Instance.GetModule<StoreSelectedItemModule>();
        (string way, AbstractItem? before, int staysFor) = (Commands.RIGHT_COMMAND, null, 0);
        while (!IsSupplied())
        {
            var chosen = panel.CurrentlySelectedItem.Alive()?.Item;
            (before, staysFor) = (chosen, chosen == before ? staysFor + 1 : 0);
            string press = chosen == item ? Commands.COMMIT_COMMAND : way;
            if (chosen != item && staysFor > 1)                  // the end of the row; a page that has just opened takes no first press
                (press, way, staysFor) = (Commands.DOWN_COMMAND, way == Commands.RIGHT_COMMAND ? Commands.LEFT_COMMAND : Commands.RIGHT_COMMAND, 0);
            foreach (var frame in Sight.IsMenuOpen ? pad.Press(press, ANSWER_TIME) : pad.Read()) yield return frame;
        }
        while (Sight.IsMenuOpen || Sight.IsInterrupted)
            foreach (var frame in Sight.IsMenuOpen ? pad.Press(Commands.BACK_COMMAND, ANSWER_TIME) : pad.Read()) yield return frame;
    }
}
