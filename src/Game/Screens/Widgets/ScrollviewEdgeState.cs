/// <summary>Shadows at the ends of a list, while more of it lies beyond.</summary>
public sealed class ScrollviewEdgeState : Behaviour
{
    private const float CLOSE = 2;                                       // units
    private const float EVEN = 0.001f, NEARLY_ALL = 0.98f;

    [Content("without one, the nearest: on the object itself or above")] private ScrollView? _scrollRect;
    [Content] public UiImage FadeBot { get; private set; } = null!;
    [Content] public UiImage FadeTop { get; private set; } = null!;

    protected override void OnEnabled()
    {
        if (!_scrollRect) _scrollRect = FindAbove<ScrollView>() ?? throw new InvalidOperationException($"\"{Name}\" shows the ends of a list, but there is no ScrollView");
        _scrollRect.ValueChanged -= Refresh;
        _scrollRect.ValueChanged += Refresh;
        Refresh(_scrollRect.Value);
    }

    private void Refresh(float value)
    {
        if (!IsRunning || !_scrollRect!.Content) return;
        var window = _scrollRect.Find<UiRect>()!;
        Vector4 view = window.Edges, content = _scrollRect.Content.EdgesIn(window);
        if (view.Y - content.Y < CLOSE || value <= EVEN) FadeBot.Object.Active = false;
        else if (_scrollRect.Size < NEARLY_ALL) FadeBot.Object.Active = true;
        FadeTop.Object.Active = MathF.Abs(view.W - content.W) >= CLOSE && value < 1 - EVEN;
    }
}
