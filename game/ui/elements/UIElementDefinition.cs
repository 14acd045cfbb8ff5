namespace Streethaul.Ui;

/// <summary>What a definition asks for, and what an element notes about itself while the game runs.</summary>
[Flags]
public enum eUIFlags
{
    None = 0,
    DestroyOnClose = 1,
    InitInEditor = 2,

    /// <summary>Prepared when it is first shown.</summary>
    InitOnDemand = 4,

    /// <summary>Prepared while the game starts.</summary>
    InitOnGameLoad = 8,

    /// <summary>Opens without darkening what lies behind.</summary>
    NoClickShield = 16,
    IsTransitioningIn = 32,
    IsTransitioningOut = 64,

    /// <summary>Made anew each time.</summary>
    Dynamic = DestroyOnClose | InitOnDemand,
    IsVisible = 128,
    Locked = 256,
    PlatformDependent = 512,
    IncludesUnderlay = 1024,
}

public enum eTransitionType
{
    Slide,

    /// <summary>The only kind that the screens' manager animates itself.</summary>
    Fade,
    Custom,
}

/// <summary>How one screen is made, opened and closed.</summary>
public sealed class UIElementDefinition
{
    public eUIType Type;
    public eUIFlags Flags;
    public eTransitionType TransitionType;

    /// <summary>Only read with <see cref="eUIFlags.IncludesUnderlay"/>.</summary>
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
