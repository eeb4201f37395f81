namespace Corvane.Engine.Tests;

/// <summary>A world with a few things to bump into, and somebody who writes down what touches what.</summary>
public abstract class PhysicsFixture : IDisposable
{
    protected const float WALKER_RADIUS = 25;

    protected readonly World World = new();
    protected readonly List<string> Heard = [];

    public virtual void Dispose()
    {
        World.Dispose();
        Assert.Empty(Log.TakeErrors());
    }

    protected Physics Physics => World.Physics;

    /// <summary>One fixed step.</summary>
    protected void Step(int times = 1)
    {
        for (int i = 0; i < times; i++) World.Step(Clock.FIXED_DELTA);
    }

    protected SceneObject At(Vector3 position, string name = "thing", float turned = 0)
    {
        var o = World.NewObject(name);
        o.Position = position;
        o.EulerAngles = new(0, turned, 0);
        return o;
    }

    protected BoxCollider Box(Vector3 middle, Vector3 size, string name = "box", bool isTrigger = false, float turned = 0) =>
        At(middle, name, turned).Add<BoxCollider>(box => (box.Size, box.IsTrigger) = (size, isTrigger));

    protected SphereCollider Ball(Vector3 middle, float radius, string name = "ball", bool isTrigger = false) =>
        At(middle, name).Add<SphereCollider>(ball => (ball.Radius, ball.IsTrigger) = (radius, isTrigger));

    /// <summary>As the game builds its characters: height and turns locked, no gravity.</summary>
    protected Body Walker(Vector3 feet, bool isBox = false)
    {
        var o = At(feet, "walker");
        if (isBox) o.Add<BoxCollider>(box => (box.Size, box.Center) = (new(2 * WALKER_RADIUS, 122, 2 * WALKER_RADIUS), new(0, 61, 0)));
        else o.Add<CapsuleCollider>(capsule => (capsule.Radius, capsule.Height, capsule.Center) = (WALKER_RADIUS, 122, new(0, 61, 0)));
        return o.Add<Body>(body => body.Locks = (BodyLocks)116);
    }

    protected void Listen(Component to) => to.Object.Add<Ear>(ear => ear.Heard = Heard);

    protected string TakeHeard()
    {
        string heard = string.Join(", ", Heard);
        Heard.Clear();
        return heard;
    }

    protected static void AssertNear(Vector3 expected, Vector3 actual, float tolerance = 0.1f) =>
        Assert.True(Vector3.Distance(expected, actual) <= tolerance, $"expected {expected}, got {actual}");

    protected class Ear : Behaviour
    {
        public List<string> Heard { get; set; } = [];
        public Action<Touch> OnEntry { get; set; } = _ => { };
        public Vector3 LastPoint { get; private set; }

        private void Say(string what, Touch touch)
        {
            LastPoint = touch.Point;
            Heard.Add($"{Name} {what} {touch.OtherObject.Name}");
        }

        protected internal override void OnTriggerEntered(Touch touch)
        {
            Say("entered", touch);
            OnEntry(touch);
        }

        protected internal override void OnTriggerInside(Touch touch) => Say("inside", touch);
        protected internal override void OnTriggerLeft(Touch touch) => Say("left", touch);
        protected internal override void OnContactBegan(Touch touch) => Say("met", touch);
        protected internal override void OnContactHeld(Touch touch) => Say("held", touch);
        protected internal override void OnContactEnded(Touch touch) => Say("parted from", touch);
    }
}
