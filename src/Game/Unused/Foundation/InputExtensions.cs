namespace vorel.Utils;

public static class InputExtensions
{
    /// <summary>Where fingers or the mouse are, in the frame in which a press begins; otherwise nothing. Canvas pixels from the lower left corner.</summary>
    public static Vector2[] GetTouchedLocations()
    {
        var input = World.Current.Input;
        return input.PointerPress == FingerPhase.Began ? input.Fingers.ToArray().Select(finger => finger.Position).ToArray() : [];
    }

    public static Vector2? GetFirstTouchedLocation() => GetTouchedLocations() is [var first, ..] ? first : null;
}
