using SDL;
using static SDL.SDL3;

namespace Corvane.Engine.Window;

/// <summary>Tells a player who has no terminal why there is no game, until he closes it. It needs no content: that may be what is missing.</summary>
public static unsafe class MessageWindow
{
    private const int LINE = 80;                         // letters

    /// <summary>Where there is nothing to show it on, nothing happens.</summary>
    public static void Show(string title, string text)
    {
        WindowLibrary.Begin();
        SDL_ShowSimpleMessageBox(SDL_MessageBoxFlags.SDL_MESSAGEBOX_ERROR, title, Wrap(text), null);
    }

    /// <summary>Not every desktop breaks long lines.</summary>
    private static string Wrap(string text)
    {
        int length = 0;
        return string.Concat(text.Split(' ').Select(word =>
        {
            bool isFirst = length == 0, fits = length + word.Length < LINE;
            length = fits ? length + word.Length + 1 : word.Length;
            return isFirst ? word : (fits ? " " : "\n") + word;
        }));
    }
}
