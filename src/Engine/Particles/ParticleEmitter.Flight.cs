using System.Buffers;

namespace Corvane.Engine;

// What a particle is like, from birth to death. Pairs of numbers are ranges: each particle takes its own value between the two.
public sealed partial class ParticleEmitter
{
    private const float GOLDEN_SHARE = 0.618034f;                 // ways this far apart never bunch, however many there are
    private const float SILVER_SHARE = 0.414214f;                 // the same for places along their way, in no step with the other

    [Content("what flies")] public Sprite[] Pictures { get; set; } = [];
    [Content("the pictures follow each other in each particle's life; otherwise each particle takes one of them")] public bool PlaysPictures { get; set; }
    [Content("each particle takes a colour between this one and the second")] public Color FirstColor { get; set; } = Color.White;
    [Content("see firstColor")] public Color SecondColor { get; set; } = Color.White;
    [Content("shines: adds its light to what lies behind")] public bool Glows { get; set; }

    // When and where they are born
    [Content("starts when its object is switched on")] public bool StartsByItself { get; set; } = true;
    [Content("waits before it begins; seconds")] public float Delay { get; set; }
    [Content("born at once, at the start of each round; from, to")] public Vector2 Count { get; set; }
    [Content("born in each second of the duration")] public float PerSecond { get; set; }
    [Content("seconds in which new ones are born; a round of a loop")] public float Duration { get; set; } = 1;
    [Content] public bool Loops { get; set; }
    [Content("a loop begins as if it had run for a round already")] public bool Prewarms { get; set; }
    [Content("goes on while the game's time stands still")] public bool Unscaled { get; set; }
    [Content("never more than these at a time")] public int Most { get; set; } = 200;
    [Content("half the width, height and depth of the place where they are born; units")] public Vector3 Area { get; set; }
    [Content("how far along their way they are born: a ring, or a disc; from, to in units")] public Vector2 Distance { get; set; }

    // How they fly
    [Content("upright, over the ground, or in an interface")] public ParticlePlane Plane { get; set; }
    [Content("their way: 0 right, 90 up or away from the viewer; from, to in degrees")] public Vector2 Angle { get; set; } = new(0, 360);
    [Content("negative flies inwards; from, to in units per second")] public Vector2 Velocity { get; set; }
    [Content("thrown up besides; from, to in units per second")] public Vector2 Lift { get; set; }
    [Content("pulls down; units per second, each second")] public float Gravity { get; set; }
    [Content("how quickly the air stops them; 3 leaves a twentieth of the speed after a second")] public float Drag { get; set; }
    [Content("moves along with its object")] public bool IsCarried { get; set; }

    // How they age
    [Content("from, to in seconds")] public Vector2 Lifetime { get; set; } = Vector2.One;
    [Content("1 is the picture's own size; from, to")] public Vector2 Size { get; set; } = Vector2.One;
    [Content("factor of the size over a life of 0 to 1")] public Curve? SizeOverLife { get; set; }
    [Content("opacity over a life of 0 to 1")] public Curve? AlphaOverLife { get; set; }
    [Content("from, to in degrees, against the clock")] public Vector2 Turn { get; set; }
    [Content("from, to in degrees per second")] public Vector2 Spin { get; set; }
    [Content("the picture's right side points where it flies")] public bool LooksAhead { get; set; }

    private Particle[] mParticles = [];                           // borrowed while the emitter is on: most of them wait in pools
    private int mCount;
    private float mTurnOfNext, mDistanceOfNext;                   // 0 to 1 within the angle and the distance

    /// <summary>All particles in the air, to be read and changed; good until the next step.</summary>
    public Span<Particle> Living => mParticles.AsSpan(0, mCount);

    private float Between(Vector2 range) => range.X == range.Y ? range.X : range.X + (range.Y - range.X) * World.Particles.Dice.NextSingle();

    /// <summary>In the air at once, so that the list needn't grow in the middle of play.</summary>
    private int MostExpected
    {
        get
        {
            float rounds = Loops && Duration > 0 ? MathF.Ceiling(Lifetime.Y / Duration) + 1 : 1;
            return (int)MathF.Min(Most, Count.Y * rounds + PerSecond * Lifetime.Y + 2);
        }
    }

    private void Add()
    {
        if (mCount >= Most) return;
        if (mCount == mParticles.Length) Borrow(Math.Min(Most, Math.Max(MostExpected, mCount * 2)));
        ref readonly var here = ref Object.Placement;
        float scale = here.Right.Length();
        Vector3 right = here.Right / scale, up = Vector3.Normalize(Plane is ParticlePlane.Ground or ParticlePlane.TrueGround ? here.Forward : here.Up);
        mTurnOfNext = (mTurnOfNext + GOLDEN_SHARE) % 1;
        mDistanceOfNext = (mDistanceOfNext + SILVER_SHARE) % 1;
        var (sin, cos) = MathF.SinCos((Angle.X + (Angle.Y - Angle.X) * mTurnOfNext) * MathF.PI / 180);
        var way = AsSeen(right * cos + up * sin) * scale;
        var place = new Vector3(Between(new(-Area.X, Area.X)), Between(new(-Area.Y, Area.Y)), Between(new(-Area.Z, Area.Z))) * scale + way * (Distance.X + (Distance.Y - Distance.X) * mDistanceOfNext);
        float lifetime = Math.Max(Between(Lifetime), 0.001f);
        mParticles[mCount++] = new()
        {
            Position = IsCarried ? place : place + here.Place,
            Velocity = way * Between(Velocity) + new Vector3(0, Between(Lift) * scale * Height, 0),
            Lifetime = lifetime,
            Remaining = lifetime,
            Size = Between(Size) * scale,
            Turn = Between(Turn),
            Spin = Between(Spin),
            Color = Color.Lerp(FirstColor, SecondColor, Between(Vector2.UnitY)),
            Picture = World.Particles.Dice.Next(Math.Max(1, Pictures.Length)),
        };
    }

    private void Borrow(int room)
    {
        var larger = ArrayPool<Particle>.Shared.Rent(room);
        Living.CopyTo(larger);
        GiveBack();
        mParticles = larger;
    }

    private void GiveBack()
    {
        if (mParticles.Length > 0) ArrayPool<Particle>.Shared.Return(mParticles);
        mParticles = [];
    }

    private float Height => Plane == ParticlePlane.Interface ? 1 : Camera.UPRIGHT_STRETCH;

    private Vector3 AsSeen(Vector3 way) => Plane switch
    {
        ParticlePlane.Upright => way * new Vector3(1, Camera.UPRIGHT_STRETCH, 1),
        ParticlePlane.Ground => way * new Vector3(1, 1, Camera.UPRIGHT_STRETCH),
        _ => way,
    };

    private void Fly(float seconds)
    {
        var pull = new Vector3(0, Gravity * Height * seconds, 0);
        float kept = MathF.Exp(-Drag * seconds);
        int alive = 0;
        for (int i = 0; i < mCount; i++)
        {
            ref var particle = ref mParticles[i];
            particle.Remaining -= seconds;
            if (particle.Remaining <= 0) continue;
            particle.Velocity = particle.Velocity * kept - pull;
            particle.Position += particle.Velocity * seconds;
            particle.Turn += particle.Spin * seconds;
            if (alive != i) mParticles[alive] = particle;         // the order of birth stays, or they would flicker where they overlap
            alive++;
        }
        mCount = alive;
    }

    // ---- the picture

    protected internal override bool ChangesShapeAnytime => true;
    protected internal override bool FollowsObject => IsCarried;

    public override Bounds Bounds
    {
        get
        {
            var origin = Object.Position;
            if (mCount == 0) return new(origin, origin);
            Vector3 low = new(float.MaxValue), high = new(float.MinValue);
            float largest = 0;
            foreach (ref var particle in Living)
            {
                low = Vector3.Min(low, particle.Position);
                high = Vector3.Max(high, particle.Position);
                largest = Math.Max(largest, particle.Size);
            }
            float reach = 0;
            foreach (var picture in Pictures) reach = Math.Max(reach, picture.Size.Length());
            var margin = new Vector3(largest * reach * Camera.UPRIGHT_STRETCH);
            if (IsCarried) (low, high) = (low + origin, high + origin);
            return new(low - margin, high + margin);
        }
    }

    protected internal override void Draw(in View view, DrawList list)
    {
        if (Pictures.Length == 0) return;
        ref readonly var here = ref Object.Placement;
        foreach (ref var particle in Living)
        {
            float age = particle.Age, size = particle.Size * (SizeOverLife?.Evaluate(age) ?? 1);
            var picture = Pictures[PlaysPictures ? Math.Min((int)(age * Pictures.Length), Pictures.Length - 1) : particle.Picture % Pictures.Length];
            var position = particle.Position;
            var origin = IsCarried ? view.Project(here.X + position.X, here.Y + position.Y, here.Z + position.Z) : view.Project(position.X, position.Y, position.Z);
            float turn = particle.Turn * MathF.PI / 180;
            if (LooksAhead) turn += Direction(view.ProjectDirection(particle.Velocity));
            var (sin, cos) = MathF.SinCos(turn);
            ref var quad = ref list.Add(view, this, picture.Texture);
            if (Plane == ParticlePlane.TrueGround) quad.Key = KeyIn(view, position.Z + (IsCarried ? here.Z : 0));      // a jet passes behind whoever stands south of it
            quad.Uv = picture.Uv;
            quad.Place(new(origin, new Vector2(cos, sin) * size, new Vector2(-sin, cos) * size),
                picture.Corner.X, picture.Corner.Y, picture.Corner.X + picture.Size.X, picture.Corner.Y + picture.Size.Y);
            quad.Color *= particle.Color;
            if (AlphaOverLife is not null) quad.Color = quad.Color.WithAlpha(quad.Color.A * AlphaOverLife.Evaluate(age));
            quad.Adds = Glows;
        }
    }

    private static float Direction(Vector2 way) => MathF.Atan2(way.Y, way.X);
}
