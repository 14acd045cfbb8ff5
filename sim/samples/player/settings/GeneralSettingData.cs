using System.ComponentModel.DataAnnotations;

namespace Streethaul.Sim.Samples;

/// <summary>What the player controls.</summary>
public enum PlayerAgentType
{
    /// <summary>An armed character that can also drive.</summary>
    Player = 0,
    FreeFlyCamera = 1,

    /// <summary>A car of the traffic. The player chooses its direction at each junction.</summary>
    PlayerTrafficControl = 2,
}

/// <summary>Which code creates and moves the player's character.</summary>
public enum PlayerControllerType
{
    BuiltIn = 0,

    /// <summary>Built-in code creates the character, and the scene's own code moves it.</summary>
    BuiltInCustom = 1,

    /// <summary>The scene's own code creates and moves the character.</summary>
    Custom = 2,
}

/// <summary>Which code lets the player get into cars.</summary>
public enum PlayerVehicleInteractionType
{
    BuiltIn = 0,
    Custom = 1,
}

public enum BulletCollisionType
{
    /// <summary>The positions of bullets are compared with those of people and cars nearby.</summary>
    CalculateCollision = 0,
    Raycast = 1,
}

public enum PlayerSimulationType
{
    HybridKelvo = 0,
    HybridScene = 1,
}

/// <summary>
/// The settings of a gameplay scene, in addition to those of the city. They determine which systems and components the scene creates.
/// </summary>
public class GeneralSettingData : GeneralSettingDataSimulation
{
    public PlayerAgentType playerAgentType = PlayerAgentType.Player;
    [HideInView] public PlayerControllerType playerControllerType = PlayerControllerType.BuiltIn;
    [HideInView] public PlayerVehicleInteractionType vehicleInteractionType = PlayerVehicleInteractionType.BuiltIn;

    /// <summary>Whether characters get into cars and out of them without an animation.</summary>
    [ShowIf(nameof(ImmediateEnterAvailable))] public bool immediateEnterCar = true;
    [ShowIf(nameof(PlayerSelected))] public bool bulletSupport = true;
    [ShowIf(nameof(CanCastBullets))] public BulletCollisionType bulletCollisionType = BulletCollisionType.CalculateCollision;

    /// <summary>How a player without a mouse aims.</summary>
    [ShowIf(nameof(MobileInputSupport))] public MobileShootDirectionSource shootDirectionSource = MobileShootDirectionSource.CrossHair;

    /// <summary>The crosshair locks on to targets that are nearer than this, in metres.</summary>
    [ShowIf(nameof(PlayerSelected)), Range(0f, 50f)] public float maxTargetDistance = 12;

    /// <summary>The crosshair locks on to targets whose direction differs from the player's aim by less than this, in degrees.</summary>
    [ShowIf(nameof(PlayerSelected)), Range(0f, 90f)] public float maxCaptureAngle = 15;

    /// <summary>Distance from the player to the crosshair while there is no target, in metres.</summary>
    [ShowIf(nameof(PlayerSelected)), Range(0f, 20f)] public float defaultAimPointDistance = 4;
    [ShowIf(nameof(PlayerSelected)), Range(0f, 1f)] public float defaultAimPointYPosition = 0.2f;
    [HideIf(nameof(KelvoSimulation))] public bool chasingCarsSupport;
    public bool hideUI;
    public bool showFps;

    public PlayerAgentType CameraViewType { get => playerAgentType; set => playerAgentType = value; }
    public PlayerControllerType CurrentPlayerControllerType { get => playerControllerType; set => playerControllerType = value; }

    public PlayerSimulationType PlayerSimulationType =>
        KelvoSimulation ? PlayerSimulationType.HybridKelvo : PlayerSimulationType.HybridScene;

    public bool BuiltInSolutionOnly => playerControllerType == PlayerControllerType.BuiltIn;
    public bool BuiltInSolution => playerControllerType != PlayerControllerType.Custom;
    public bool PlayerSelected => playerAgentType == PlayerAgentType.Player;
    public bool PlayerAvailable => PlayerSelected;

    /// <summary>The player's character and his cars can only move by physics.</summary>
    public override bool CanLackPhysics => base.CanLackPhysics && !(PlayerSelected && BuiltInSolution);

    public bool BuiltInInteractionAvailable => PlayerSelected;
    public bool BuiltInInteraction => vehicleInteractionType == PlayerVehicleInteractionType.BuiltIn;
    public bool ImmediateEnterAvailable => BuiltInInteraction && !KelvoSimulation;
    public bool ImmediateEnterCar { get => immediateEnterCar && ImmediateEnterAvailable; set => immediateEnterCar = value; }

    public override bool BulletSupport => bulletSupport && PlayerSelected;

    /// <summary>Whether the menu offers bullets that hit by rays. They would fly through people who have no body.</summary>
    public bool CanCastBullets => BulletSupport && !HasPedestrian;
    public BulletCollisionType BulletType => CanCastBullets ? bulletCollisionType : BulletCollisionType.CalculateCollision;

    /// <summary>Whether the player uses mouse and keyboard.</summary>
    public bool PcPlatform => !InputPlatform.IsMobile;
    public bool MobileInputSupport => BulletSupport && !PcPlatform;

    /// <summary>Police chases require that characters and cars are scene objects.</summary>
    public bool ChasingCarsSupport => chasingCarsSupport && !KelvoSimulation;
    public bool HideUI { get => hideUI; set => hideUI = value; }
    public bool ShowFps { get => showFps; set => showFps = value; }

    public ShootDirectionSource GetShotDirection(IInputSettings inputSettings) =>
        (inputSettings.InputMobilePlatform, shootDirectionSource) switch
        {
            (true, MobileShootDirectionSource.Joystick) => ShootDirectionSource.Joystick,
            (true, MobileShootDirectionSource.CrossHair) => ShootDirectionSource.CrossHair,
            _ => ShootDirectionSource.Mouse,
        };

    public PlayerTargetSettings GetPlayerTargetSettings(IInputSettings inputSettings) => new()
    {
        PlayerShootDirectionSource = GetShotDirection(inputSettings),
        MaxTargetDistanceSQ = maxTargetDistance * maxTargetDistance,
        MaxCaptureAngle = maxCaptureAngle,
        DefaultAimPointDistance = defaultAimPointDistance,
        DefaultAimPointYPosition = defaultAimPointYPosition,
    };
}

/// <summary>The settings for aiming, as the systems need them.</summary>
public sealed record PlayerTargetSettings
{
    public ShootDirectionSource PlayerShootDirectionSource { get; init; }
    public float MaxTargetDistanceSQ { get; init; }
    public float MaxCaptureAngle { get; init; }
    public float DefaultAimPointDistance { get; init; }
    public float DefaultAimPointYPosition { get; init; }
}
