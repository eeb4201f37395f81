namespace Corvane.Pilot;

/// <summary>
/// Makes a step of play scripts out of a method <c>public static Frames Name(Crew crew, string text)</c>, in any class of the pilot.
/// The text is the rest of the line.
/// </summary>
/// <param name="words">What its lines begin with.</param>
/// <param name="limit">Seconds after which it has failed.</param>
[AttributeUsage(AttributeTargets.Method)]
internal sealed class StepAttribute(string words, float limit = 90) : Attribute
{
    public string Words => words;
    public float Limit => limit;
}
