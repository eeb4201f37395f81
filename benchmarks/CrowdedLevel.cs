/*
 * Puts the load of a busy level on the physics, with plain colliders in place of real characters
 * and attacks. The constructor sets which layers meet, builds the rooms and adds characters and
 * then attacks. After that, each call of Step moves them by hand, runs one fixed step of the
 * physics and asks it 24 questions. Every random number comes from one generator with a fixed
 * seed, so adding, dropping or moving a single draw changes the whole course and makes figures
 * hard to compare. Dispose ends the World that it owns.
 */
namespace Corvane.Benchmarks;

/// <summary>Forty rooms of a full level: 2,000 colliders of scenery and zones, 60 characters that walk about, 150 attacks that come and go.</summary>
internal sealed class CrowdedLevel : IDisposable
{
    public const int COLUMNS = 8, ROWS = 5, ROOM_WIDTH = 2000, ROOM_DEPTH = 1600;
    private const int SCENERY = 8, CHARACTERS = 10, RECEIVERS = 11, ZONES = 13, ATTACKS = 15;

    public readonly World World = new();
    private readonly Random mRandom = new(7);
    private readonly List<Character> mCharacters = [];
    private readonly List<Attack> mAttacks = [];
    /// <summary>
    /// The queries write into these two arrays again and again, so that no step has to make new
    /// ones; nobody reads the results.
    /// </summary>
    private readonly Hit[] mHits = new Hit[64];
    private readonly Collider[] mFound = new Collider[20];
    private int mStep;

    private sealed class Character(Body body)
    {
        public readonly SceneObject Object = body.Object;
        public float Heading;
    }

    private sealed class Attack(SceneObject blow)
    {
        public readonly SceneObject Object = blow;
        /// <summary>
        /// The way of one step, not of one second.
        /// </summary>
        public Vector3 Way;
        public int StepsLeft;
    }

    public CrowdedLevel()
    {
        LetMeet((SCENERY, CHARACTERS), (CHARACTERS, CHARACTERS), (CHARACTERS, ZONES), (RECEIVERS, ATTACKS), (SCENERY, ATTACKS));
        for (int column = 0; column < COLUMNS; column++)
            for (int row = 0; row < ROWS; row++) BuildRoom(new(column * ROOM_WIDTH, 0, row * ROOM_DEPTH));
        World.Navigation.SetGround(new(default, new(COLUMNS * ROOM_WIDTH, 0, ROWS * ROOM_DEPTH)));
        for (int i = 0; i < 60; i++) AddCharacter();
        for (int i = 0; i < 150; i++) AddAttack(i);
    }

    public void Dispose() => World.Dispose();

    /// <summary>
    /// Sets every pair of layers, so those not listed don't meet. Only pairs with a &lt;= b are
    /// looked up: the lower layer must come first, and (ATTACKS, SCENERY) would be ignored.
    /// </summary>
    private void LetMeet(params (int A, int B)[] pairs)
    {
        for (int a = 0; a < LayerTable.COUNT; a++)
            for (int b = a; b < LayerTable.COUNT; b++) World.Physics.Layers.SetMeets(a, b, pairs.Contains((a, b)));
    }

    private void BuildRoom(Vector3 corner)
    {
        const int DOOR = 280, WALL = 40;
        // Each wall is two pieces with a door between them: (2000 - 280) / 2 = 860, so the pieces
        // cover 0 to 860 and 1140 to 2000.
        float wide = (ROOM_WIDTH - DOOR) / 2, deep = (ROOM_DEPTH - DOOR) / 2;
        foreach (float z in new[] { WALL / 2, ROOM_DEPTH - WALL / 2 })
        {
            AddBox(corner + new Vector3(wide / 2, 60, z), new(wide, 120, WALL), SCENERY);
            AddBox(corner + new Vector3(ROOM_WIDTH - wide / 2, 60, z), new(wide, 120, WALL), SCENERY);
        }
        foreach (float x in new[] { WALL / 2, ROOM_WIDTH - WALL / 2 })
        {
            AddBox(corner + new Vector3(x, 60, deep / 2), new(WALL, 120, deep), SCENERY);
            AddBox(corner + new Vector3(x, 60, ROOM_DEPTH - deep / 2), new(WALL, 120, deep), SCENERY);
        }
        for (int i = 0; i < 6; i++) AddBox(corner + Somewhere(200), new(mRandom.Next(100, 600), 120, mRandom.Next(100, 600)), ZONES);
        // With 8 pieces of wall and 6 zones, these 36 make 50 colliders a room, 2,000 in 40 rooms.
        for (int i = 0; i < 36; i++)
        {
            var o = AddBox(corner + Somewhere(100), new(mRandom.Next(30, 120), 120, mRandom.Next(30, 120)), SCENERY);
            // About a quarter are turned, by multiples of 22.5 degrees, so that not all boxes lie
            // along the axes.
            if (mRandom.Next(4) == 0) o.EulerAngles = new(0, mRandom.Next(8) * 22.5f, 0);
        }
    }

    private Vector3 Somewhere(int margin) => new(mRandom.Next(margin, ROOM_WIDTH - margin), 60, mRandom.Next(margin, ROOM_DEPTH - margin));

    private SceneObject AddBox(Vector3 middle, Vector3 size, int layer)
    {
        var o = World.NewObject("box");
        (o.Position, o.Layer) = (middle, layer);
        o.Add<BoxCollider>(box => (box.Size, box.IsTrigger) = (size, layer == ZONES));
        return o;
    }

    private void AddCharacter()
    {
        var o = World.NewObject("character");
        // All sixty start within three columns and two rows, and Walk keeps them there: about ten
        // to a room, while the other 34 rooms hold only scenery and zones.
        o.Position = new(mRandom.Next(100, ROOM_WIDTH * 3), 0, mRandom.Next(100, ROOM_DEPTH * 2));
        o.Layer = CHARACTERS;
        o.Add<CapsuleCollider>(c => (c.Radius, c.Height, c.Center) = (25, 122, new(0, 61, 0)));
        // Attacks meet this child's trigger and not the capsule, whose layer meets scenery,
        // characters and zones.
        var receiver = World.NewObject("receiver", o);
        receiver.Layer = RECEIVERS;
        receiver.Add<BoxCollider>(c => (c.Size, c.Center, c.IsTrigger) = (new(60, 120, 50), new(0, 60, 0), true));
        mCharacters.Add(new(o.Add<Body>(body => body.Locks = (BodyLocks)116)));
    }

    private void AddAttack(int number)
    {
        var o = World.NewObject("attack");
        o.Layer = ATTACKS;
        // A third each: boxes, swept spheres and spheres that are not swept.
        if (number % 3 == 0) o.Add<BoxCollider>(c => (c.Size, c.IsTrigger) = (new(120, 40, 60), true));
        else o.Add<SphereCollider>(c => (c.Radius, c.IsTrigger, c.IsSwept) = (30, true, number % 3 == 1));
        // Starts hidden, with 1 to 29 steps to wait, so that the attacks don't all appear in the
        // same step.
        o.Active = false;
        mAttacks.Add(new(o) { StepsLeft = mRandom.Next(1, 30) });
    }

    public void Step()
    {
        mStep++;
        // Characters go first, as a new attack is placed beside where one stands now; the queries
        // come last and see the state after the physics step.
        foreach (var character in mCharacters) Walk(character);
        foreach (var attack in mAttacks) Fly(attack);
        World.Physics.Step(Clock.FIXED_DELTA);
        // Sixty characters asking 20 times a second make 1,200 queries, which is 24 in each of 50
        // steps.
        for (int i = 0; i < 24; i++) LookAround(i);
    }

    private void Walk(Character character)
    {
        if (mRandom.Next(100) == 0) character.Heading = mRandom.Next(628) / 100f;
        var to = character.Object.Position + Heading(character.Heading) * 4;
        // Both limits have a height of 0, so this also puts a character back on the ground if the
        // physics has lifted it.
        character.Object.Position = Vector3.Clamp(to, new(60, 0, 60), new(ROOM_WIDTH * 3, 0, ROOM_DEPTH * 2));
    }

    private static Vector3 Heading(float angle) => new(MathF.Cos(angle), 0, MathF.Sin(angle));

    private void Fly(Attack attack)
    {
        // Counts down to the next change. An attack shows for 5 to 39 steps and hides for 1 to 4,
        // so about nine in ten are live at a time.
        if (--attack.StepsLeft > 0)
        {
            if (attack.Object.Active) attack.Object.Position += attack.Way;
            return;
        }
        attack.Object.Active = !attack.Object.Active;
        attack.StepsLeft = attack.Object.Active ? mRandom.Next(5, 40) : mRandom.Next(1, 5);
        var from = Heading(mRandom.Next(628) / 100f);
        // Starts 150 away from a random character and flies back towards where it stood: at 25 a
        // step, it is there after six steps. The draws are made on hiding, too.
        attack.Object.Position = mCharacters[mRandom.Next(mCharacters.Count)].Object.Position + from * 150 + new Vector3(0, 40, 0);
        attack.Way = from * -mRandom.Next(4, 28);
    }

    /// <summary>What sixty characters ask twenty times a second.</summary>
    private void LookAround(int number)
    {
        var physics = World.Physics;
        // Takes the characters in turn: one step asks for 0 to 23, the next for 24 to 47, the next
        // for 48 to 59 and 0 to 11. The other index moves at a different pace, so the pairs keep
        // changing.
        var here = mCharacters[(mStep * 24 + number) % mCharacters.Count].Object.Position + new Vector3(0, 60, 0);
        var there = mCharacters[(mStep * 7 + number * 5) % mCharacters.Count].Object.Position + new Vector3(0, 60, 0);
        float distance = MathF.Min(700, Vector3.Distance(here, there));
        // Of 24 queries, 12 are rays and 3 go to each other kind.
        switch (number % 8)
        {
            case < 4: physics.Ray(here, there - here, distance, out _, 1 << SCENERY, triggersToo: false); break;
            case 4: physics.Cast(Shape.Sphere(here, 20), there - here, distance, out _, 1 << SCENERY, triggersToo: false); break;
            case 5: physics.Cast(Shape.Box(here, new(40, 40, 80), Angles.ToRotation(new(0, number, 0))), there - here, distance, out _, 1 << SCENERY); break;
            // A wide sphere dropped from above finds the characters within about 400 on the
            // ground, whatever their direction.
            case 6: physics.CastAll(Shape.Sphere(here with { Y = 1000 }, 400), -Vector3.UnitY, 2000, mHits, 1 << CHARACTERS); break;
            default: physics.Overlap(Shape.Capsule(here, here + Vector3.UnitY * 60, 100), mFound, 1 << CHARACTERS | 1 << SCENERY); break;
        }
    }
}
