using System.ComponentModel.DataAnnotations;

namespace Streethaul.Sim.Samples;

/// <summary>Who the player is.</summary>
public enum PlayerAgentType
{
    /// <summary>Somebody with a gun who can drive.</summary>
    Player = 0,
    FreeFlyCamera = 1,

    /// <summary>A car of the traffic, whose way he chooses at each junction.</summary>
    PlayerTrafficControl = 2,
}

/// <summary>Who brings the player's character and moves it.</summary>
public enum PlayerControllerType
{
    BuiltIn = 0,

    /// <summary>Brought as usual, but moved by a controller of the scene's own.</summary>
    BuiltInCustom = 1,

    /// <summary>The scene does it all.</summary>
    Custom = 2,
}

/// <summary>Who handles getting into cars.</summary>
public enum PlayerVehicleInteractionType
{
    BuiltIn = 0,
    Custom = 1,
}

public enum BulletCollisionType
{
    /// <summary>Bullets fly, and are compared with who is near.</summary>
    CalculateCollision = 0,
    Raycast = 1,
}

public enum PlayerSimulationType
{
    HybridKelvo = 0,
    HybridScene = 1,
}

/// <summary>
/// What a gameplay scene offers, on top of the city's own features. Nearly everything in it is made or left out by this record.
/// </summary>
public class GeneralSettingData : GeneralSettingDataSimulation
{
    public PlayerAgentType playerAgentType = PlayerAgentType.Player;
    [HideInView] public PlayerControllerType playerControllerType = PlayerControllerType.BuiltIn;
    [HideInView] public PlayerVehicleInteractionType vehicleInteractionType = PlayerVehicleInteractionType.BuiltIn;

    /// <summary>Nobody is seen climbing in and out.</summary>
    [ShowIf(nameof(ImmediateEnterAvailable))] public bool immediateEnterCar = true;
    [ShowIf(nameof(PlayerSelected))] public bool bulletSupport = true;
    [ShowIf(nameof(BulletSupport))] public BulletCollisionType bulletCollisionType = BulletCollisionType.CalculateCollision;

    /// <summary>How one aims without a mouse.</summary>
    [ShowIf(nameof(MobileInputSupport))] public MobileShootDirectionSource shootDirectionSource = MobileShootDirectionSource.CrossHair;

    /// <summary>Metres within which the crosshair takes hold of somebody.</summary>
    [ShowIf(nameof(PlayerSelected)), Range(0f, 50f)] public float maxTargetDistance = 12;

    /// <summary>Degrees off the aim within which it does.</summary>
    [ShowIf(nameof(PlayerSelected)), Range(0f, 90f)] public float maxCaptureAngle = 15;

    /// <summary>Metres from the player to the crosshair while there is no target.</summary>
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

    public bool BuiltInInteractionAvailable => PlayerSelected;
    public bool BuiltInInteraction => vehicleInteractionType == PlayerVehicleInteractionType.BuiltIn;
    public bool ImmediateEnterAvailable => BuiltInInteraction && !KelvoSimulation;
    public bool ImmediateEnterCar { get => immediateEnterCar && ImmediateEnterAvailable; set => immediateEnterCar = value; }

    public override bool BulletSupport => bulletSupport && PlayerSelected;
    public BulletCollisionType BulletType => bulletCollisionType;

    /// <summary>The player has a mouse.</summary>
    public bool PcPlatform => !InputPlatform.IsMobile;
    public bool MobileInputSupport => BulletSupport && !PcPlatform;

    /// <summary>Only scene objects can be chased.</summary>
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

/// <summary>How the player aims, as the aiming systems read it.</summary>
public sealed record PlayerTargetSettings
{
    public ShootDirectionSource PlayerShootDirectionSource { get; init; }
    public float MaxTargetDistanceSQ { get; init; }
    public float MaxCaptureAngle { get; init; }
    public float DefaultAimPointDistance { get; init; }
    public float DefaultAimPointYPosition { get; init; }
}
