/*
 * Pairs a time in seconds with a number, colour or vector, as content data. Value keeps its own
 * type on the struct itself; through ITimedValue it comes boxed, so that code can treat the four
 * kinds alike.
 */
namespace vorel.Utils;

[ContentData]
public readonly record struct TimeAndFloat([property: Content("seconds")] float Time, [property: Content] float Value) : ITimedValue
{
    object ITimedValue.Value => Value;
}

[ContentData]
public readonly record struct TimeAndColor([property: Content("seconds")] float Time, [property: Content] Color Value) : ITimedValue
{
    object ITimedValue.Value => Value;
}

[ContentData]
public readonly record struct TimeAndVector2([property: Content("seconds")] float Time, [property: Content] Vector2 Value) : ITimedValue
{
    object ITimedValue.Value => Value;
}

[ContentData]
public readonly record struct TimeAndVector3([property: Content("seconds")] float Time, [property: Content] Vector3 Value) : ITimedValue
{
    object ITimedValue.Value => Value;
}
