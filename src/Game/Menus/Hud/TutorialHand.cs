using vorel.Corvane.Characters;

namespace vorel.Corvane.Views;

/// <summary>A hand that shows a gesture in a lesson and leaves a trail behind. It drags to where the companion points, as the player should; else to the right.</summary>
public sealed class TutorialHand : Behaviour
{
    private TrailRenderer mTrail = null!;
    private SceneObject mHand = null!;

    protected override void OnCreated()
    {
        mTrail = FindBelow<TrailRenderer>(inactiveToo: true) ?? throw new InvalidOperationException($"\"{Name}\" needs a TrailRenderer below it");
        mTrail.SortingOrder = short.MinValue;
        mHand = mTrail.Object.Parent!;
    }

    // The whole way is turned, and the hand on it stays upright.
    protected override void OnLateFrame()
    {
        var turn = Quaternion.CreateFromAxisAngle(Vector3.UnitZ, Angle);
        (Object.LocalRotation, mHand.LocalRotation) = (turn, Quaternion.Inverse(turn));
    }

    private static float Angle
    {
        get
        {
            if (MainCharacter.Instance.Alive() is not { } hero || hero.TinyFlyingFish.Alive()?.PointsAt is not { } target || GameCamera.Instance.Alive() is not { } camera) return 0;
            var way = camera.WorldToScreenPoint(target) - camera.WorldToScreenPoint(hero.Position);
            return MathF.Atan2(way.Y, way.X);
        }
    }

    public void ActivateTrail() => ShowTrail(true);
    public void DeactivateTrail() => ShowTrail(false);

    private void ShowTrail(bool isShown)
    {
        mTrail.Clear();
        mTrail.Enabled = isShown;
    }
}

/// <summary>Marks the icon of a button on the HUD, for lessons that point at it.</summary>
public sealed class HUDButtonTutorialIcon : Behaviour;
