using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using SDL;

namespace Streethaul.Desktop;

/// <summary>
/// Tells that the X server is gone, after a crash or because the user has logged off. Its library ends the program right after that, and no
/// window reports it. Other systems close the window.
/// </summary>
public static unsafe partial class LostDisplay
{
    const string Library = "libX11.so.6";

    static Action? onLost;

    /// <param name="lost">Called once, in the middle of a frame. It must not use the window any more.</param>
    public static void Watch(Action lost)
    {
        if (SDL3.SDL_GetCurrentVideoDriver() != "x11")
            return;
        onLost = lost;
        SetHandler(&Handle);
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    static int Handle(nint display)
    {
        var lost = onLost;
        onLost = null;
        try
        {
            lost?.Invoke();
        }
        catch (Exception e)
        {
            Log.Error($"The display is gone, and the game couldn't be ended: {e}");
        }
        return 0;
    }

    [LibraryImport(Library, EntryPoint = "XSetIOErrorHandler")]
    private static partial nint SetHandler(delegate* unmanaged[Cdecl]<nint, int> handler);
}
