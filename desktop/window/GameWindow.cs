using System.Numerics;
using SDL;
using Silk.NET.OpenGL;
using static SDL.SDL3;

namespace Streethaul.Desktop;

/// <summary>Thrown if the game can't start on this machine. The message tells the player why.</summary>
public sealed class StartFailure(string message, Exception? cause = null) : Exception(message, cause);

/// <summary>The native window with its OpenGL 3.3 context. A hidden one draws off screen, as does every one without a display.</summary>
public sealed unsafe class GameWindow : IDisposable
{
    readonly SDL_Window* window;
    readonly SDL_GLContextState* context;
    ulong lastFrame;

    public GameWindow(string title, int width, int height, bool isHidden)
    {
        try
        {
            Start(isHidden);
        }
        catch (DllNotFoundException)
        {
            throw new StartFailure(
                "The window library SDL3 can't be loaded on this machine. ./play, started from the game's folder, fetches what is missing.");
        }
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_CONTEXT_MAJOR_VERSION, 3);
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_CONTEXT_MINOR_VERSION, 3);
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_CONTEXT_PROFILE_MASK, (int)SDL_GLProfile.SDL_GL_CONTEXT_PROFILE_CORE);
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_CONTEXT_FLAGS, (int)SDL_GLContextFlag.SDL_GL_CONTEXT_FORWARD_COMPATIBLE_FLAG);
        // A hidden window has as many pixels as it was asked for, whatever the screen's density.
        var flags = isHidden
            ? SDL_WindowFlags.SDL_WINDOW_HIDDEN
            : SDL_WindowFlags.SDL_WINDOW_RESIZABLE | SDL_WindowFlags.SDL_WINDOW_HIGH_PIXEL_DENSITY;
        window = SDL_CreateWindow(title, width, height, SDL_WindowFlags.SDL_WINDOW_OPENGL | flags);
        if (window == null)
            throw Failure("No window could be opened");
        context = SDL_GL_CreateContext(window);
        if (context == null)
            throw Failure("The game needs OpenGL 3.3, which this machine doesn't offer");
        if (!isHidden)
            SDL_SetWindowMinimumSize(window, 640, 360);
        HasVerticalSync = true;
        Gl = GL.GetApi(static name => SDL_GL_GetProcAddress(name));
        GraphicsName = Gl.GetStringS(StringName.Renderer) ?? "";
        NativeHeap.Keep();
    }

    public GL Gl { get; }

    /// <summary>The name of the graphics card, as reported by its driver.</summary>
    public string GraphicsName { get; }

    /// <summary>Whether there is a window on a screen. If not, pictures can only be written to files.</summary>
    public bool IsVisible { get; private set; }

    /// <summary>Whether there is no graphics card, so that the processor draws everything.</summary>
    public bool IsSoftware => Array.Exists(softwareNames, name => GraphicsName.Contains(name, StringComparison.OrdinalIgnoreCase));

    static readonly string[] softwareNames =
    [
        "llvmpipe", "softpipe", "swrast", "swiftshader", "software", "basic render", "gdi generic", "noop"
    ];

    /// <summary>The size in pixels. It is 0 while the window is minimised.</summary>
    public Vector2 Size
    {
        get
        {
            int w, h;
            var isShown = (SDL_GetWindowFlags(window) & SDL_WindowFlags.SDL_WINDOW_MINIMIZED) == 0;
            return isShown && SDL_GetWindowSizeInPixels(window, &w, &h) ? new Vector2(w, h) : default;
        }
    }

    public void FillScreen(bool fills) => SDL_SetWindowFullscreen(window, fills);

    /// <summary>Whether <see cref="Present"/> waits for the screen.</summary>
    public bool HasVerticalSync
    {
        get;
        set
        {
            if (value == field)
                return;
            field = value;
            SDL_GL_SetSwapInterval(value ? 1 : 0);
        }
    }

    /// <summary>Whether the system may dim the screen or switch it off.</summary>
    public bool LetsScreenSleep
    {
        get => SDL_ScreenSaverEnabled();
        set
        {
            if (value == LetsScreenSleep)
                return;
            if (value)
                SDL_EnableScreenSaver();
            else
                SDL_DisableScreenSaver();
        }
    }

    /// <summary>Pixels per unit of pointer positions.</summary>
    public float PixelDensity => SDL_GetWindowPixelDensity(window) is > 0 and var density ? density : 1;

    internal SDL_Window* Native => window;

    void Start(bool isHidden)
    {
        // Fingers have events of their own. Without this, each finger would also move the mouse.
        SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0"u8);
        // A display keeps no pixels for a hidden window. The off-screen driver does, and needs no display, but it can create an OpenGL
        // context only on Linux.
        if (isHidden && OperatingSystem.IsLinux() || !SDL_Init(SDL_InitFlags.SDL_INIT_VIDEO))
        {
            // Many desktops name their driver in an environment variable, which would otherwise win.
            SDL_SetHintWithPriority(SDL_HINT_VIDEO_DRIVER, "offscreen"u8, SDL_HintPriority.SDL_HINT_OVERRIDE);
            if (!SDL_Init(SDL_InitFlags.SDL_INIT_VIDEO))
                throw Failure("No video driver was found");
        }
        IsVisible = !isHidden && SDL_GetCurrentVideoDriver() is not ("offscreen" or "dummy");
    }

    static StartFailure Failure(string what) => new($"{what}: {SDL_GetError()}.");

    /// <summary>Shows the finished picture on the screen.</summary>
    public void Present() => SDL_GL_SwapWindow(window);

    /// <summary>
    /// Waits until the next frame is due. It is needed if the screen doesn't limit the rate, or the player wants fewer frames.
    /// </summary>
    public void KeepPace(int framesPerSecond)
    {
        var now = SDL_GetTicksNS();
        var next = lastFrame + 1_000_000_000UL / (ulong)Math.Max(framesPerSecond, 1);
        // If the frame took nearly as long as it should, the screen alone keeps the pace.
        if (now + 2_000_000 < next)
            SDL_DelayPrecise(next - now);
        lastFrame = SDL_GetTicksNS();
    }

    public void Dispose()
    {
        SDL_GL_DestroyContext(context);
        SDL_DestroyWindow(window);
        SDL_Quit();
    }
}
