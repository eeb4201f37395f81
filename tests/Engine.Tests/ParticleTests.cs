namespace Corvane.Engine.Tests;

public sealed class ParticleTests : IDisposable
{
    private readonly World mWorld = new();

    public void Dispose() => mWorld.Dispose();

    private ParticleEmitter NewEmitter(Action<ParticleEmitter> configure, SceneObject? parent = null) =>
        mWorld.NewObject("dust", parent).Add<ParticleEmitter>(e =>
        {
            e.Pictures = [SmallFigure.Picture("dust")];
            configure(e);
        });

    private void Frames(int count)
    {
        for (int i = 0; i < count; i++) mWorld.Step(1 / 60f);
    }

    [Fact]
    public void A_burst_is_alive_from_its_start_until_the_last_particle_has_died_also_those_of_its_children()
    {
        var burst = NewEmitter(e => (e.Count, e.Lifetime, e.Delay) = (new(5), new(0.2f), 0.1f));
        var smoke = NewEmitter(e => (e.PerSecond, e.Duration, e.Lifetime) = (30, 0.3f, new(0.2f)), burst.Object);
        Assert.True(burst.IsAlive);
        Frames(7);
        Assert.Equal((5, 3), (burst.Living.Length, smoke.Living.Length));
        Frames(13);
        Assert.Equal((false, true), (burst.IsAlive, burst.IsAnyAlive));
        Frames(12);
        Assert.False(burst.IsAnyAlive);
        burst.Object.Active = false;
        burst.Object.Active = true;                                           // as pools do
        Assert.True(burst.IsAlive && smoke.IsAlive);
    }

    [Fact]
    public void It_can_be_stopped_cleared_held_and_driven_by_hand()
    {
        var rain = NewEmitter(e => (e.PerSecond, e.Loops, e.Prewarms, e.Lifetime) = (60, true, true, new(0.5f)));
        Assert.InRange(rain.Living.Length, 28, 31);
        rain.Speed = 0;
        var held = rain.Living.ToArray();
        Frames(30);
        Assert.Equal(held, rain.Living.ToArray());
        rain.Speed = 1;
        rain.Stop();
        Frames(15);
        Assert.InRange(rain.Living.Length, 13, 16);
        rain.Clear();
        Assert.False(rain.IsAlive);
        rain.Prewarms = false;
        rain.Simulate(0);
        Assert.Equal((true, 0), (rain.IsAlive, rain.Living.Length));
        Frames(10);
        Assert.Empty(rain.Living.ToArray());                                  // waits for whoever drives it
        rain.Simulate(0.25f, restart: false);
        Assert.Equal(15, rain.Living.Length);
        rain.Play();
        Frames(3);
        Assert.Equal(18, rain.Living.Length);
    }

    [Fact]
    public void Living_particles_can_be_steered_and_absorbed()
    {
        var energy = NewEmitter(e => (e.Count, e.Lifetime, e.Velocity) = (new(3), new(10), new(50)));
        energy.Object.Position = new(100, 0, 0);
        Frames(1);
        energy.Living[0].Remaining = 0;
        energy.Living[1].Position = new(500, 0, 0);
        energy.Living[1].Velocity = default;
        Frames(1);
        Assert.Equal((2, 500f), (energy.Living.Length, energy.Living[0].Position.X));
        Assert.True(energy.Bounds.Contains(new(500, 0, 0)) && energy.Bounds.Contains(energy.Living[1].Position));
    }

    [Theory]
    [InlineData(ParticlePlane.Upright, 45)]
    [InlineData(ParticlePlane.Ground, 45)]
    [InlineData(ParticlePlane.Interface, 0)]
    public void A_ring_looks_round_to_its_camera_and_a_mirrored_object_mirrors_it(ParticlePlane plane, float pitch)
    {
        var camera = mWorld.NewObject("camera").Add<Camera>(c => c.Pitch = pitch);
        var ring = NewEmitter(e => (e.Count, e.Distance, e.Angle, e.Plane) = (new(20), new(100), new(0, 90), plane));
        ring.Object.LocalScale = new(-1, 1, 1);
        Frames(1);
        var list = new DrawList();
        mWorld.Cameras.Draw(camera, list);
        Assert.Equal(20, list.Count);
        foreach (var quad in list.Quads)
        {
            var middle = (quad.A + quad.B) / 2;                               // the picture's pivot
            Assert.Equal(100, middle.Length(), 1);
            Assert.True(middle.X <= 0.1f && middle.Y >= -0.1f);
        }
    }
}
