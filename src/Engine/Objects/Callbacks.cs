using System.Reflection;

namespace Corvane.Engine;

/// <summary>The callbacks of <see cref="Component"/>, as flags: a class is only called for what it overrides.</summary>
[Flags]
internal enum Callbacks : ushort
{
    None = 0,
    Created = 1,
    Enabled = 2,
    FirstFrame = 4,
    FixedStep = 8,
    Frame = 16,
    LateFrame = 32,
    Disabled = 64,
    Destroyed = 128,
    Paused = 256,
    Resumed = 512,
    TriggerEntered = 1024,
    TriggerInside = 2048,
    TriggerLeft = 4096,
    ContactBegan = 8192,
    ContactHeld = 16384,
    ContactEnded = 32768,
}

internal static class CallbackTable
{
    private static readonly Dictionary<Type, Callbacks> sKnown = new() { [typeof(Component)] = Callbacks.None };
    private static readonly Dictionary<string, Callbacks> sNames =
        Enum.GetValues<Callbacks>().Where(c => c != Callbacks.None).ToDictionary(c => "On" + c);

    /// <summary>Which callbacks a class or its bases override; looked up by reflection once for each class.</summary>
    public static Callbacks Of(Type type)
    {
        lock (sKnown)
        {
            if (sKnown.TryGetValue(type, out var callbacks)) return callbacks;
            callbacks = Of(type.BaseType!);
            const BindingFlags OWN = BindingFlags.Instance | BindingFlags.NonPublic | BindingFlags.Public | BindingFlags.DeclaredOnly;
            foreach (var method in type.GetMethods(OWN))
                if (method.IsVirtual && (method.Attributes & MethodAttributes.NewSlot) == 0 && sNames.TryGetValue(method.Name, out var callback))
                    callbacks |= callback;
            return sKnown[type] = callbacks;
        }
    }
}

/// <summary>Components that want one kind of callback each frame. What is added while the list runs is called next time, what is removed is not called any more.</summary>
internal sealed class CallbackList
{
    private Component?[] mItems = new Component?[64];
    private bool mHasGaps;

    public int Count { get; private set; }
    public Component? this[int slot] => mItems[slot];

    public int Add(Component component)
    {
        if (Count == mItems.Length) Array.Resize(ref mItems, Count * 2);
        mItems[Count] = component;
        return Count++;
    }

    public void Remove(int slot)
    {
        mItems[slot] = null;
        mHasGaps = true;
    }

    /// <summary>Closes the gaps, keeping the order; <paramref name="moved"/> tells each component its new slot.</summary>
    public void Tidy(Action<Component, int> moved)
    {
        if (!mHasGaps) return;
        int to = 0;
        for (int i = 0; i < Count; i++)
        {
            if (mItems[i] is not { } component) continue;
            mItems[to] = component;
            moved(component, to++);
        }
        Array.Clear(mItems, to, Count - to);
        Count = to;
        mHasGaps = false;
    }
}
