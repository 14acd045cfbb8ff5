namespace Streethaul.Ui;

/// <summary>Options in the definition of a screen, and states of an element while the game runs.</summary>
[Flags]
public enum eUIFlags
{
    None = 0,
    DestroyOnClose = 1,
    InitInEditor = 2,

    /// <summary>The screen is created when it is first shown.</summary>
    InitOnDemand = 4,

    /// <summary>The screen is created while the game starts.</summary>
    InitOnGameLoad = 8,

    /// <summary>The screen doesn't darken what lies behind it.</summary>
    NoClickShield = 16,
    IsTransitioningIn = 32,
    IsTransitioningOut = 64,

    /// <summary>The screen is created again each time it is shown.</summary>
    Dynamic = DestroyOnClose | InitOnDemand,
    IsVisible = 128,
    Locked = 256,
    PlatformDependent = 512,
    IncludesUnderlay = 1024,
}

public enum eTransitionType
{
    Slide,

    /// <summary>The only transition that <see cref="GameUIOperations"/> animates itself.</summary>
    Fade,
    Custom,
}

/// <summary>How a screen is created, opened and closed.</summary>
public sealed class UIElementDefinition
{
    public eUIType Type;
    public eUIFlags Flags;
    public eTransitionType TransitionType;

    /// <summary>Only used with <see cref="eUIFlags.IncludesUnderlay"/>.</summary>
    public eUIType UnderlayType;
    public float TransitionDuration;
    public float Scale = 1;

    public bool IsPlatformDependant => Flags.HasFlag(eUIFlags.PlatformDependent);
    public bool NoClickShield => Flags.HasFlag(eUIFlags.NoClickShield);
    public bool DestroyOnClose => Flags.HasFlag(eUIFlags.DestroyOnClose);
    public bool InitInEditor => Flags.HasFlag(eUIFlags.InitInEditor);
    public bool InitOnDemand => Flags.HasFlag(eUIFlags.InitOnDemand);
    public bool InitOnGameLoad => Flags.HasFlag(eUIFlags.InitOnGameLoad);
}
