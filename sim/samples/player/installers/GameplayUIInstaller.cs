using Streethaul.Sim.Samples.Demos;

namespace Streethaul.Sim.Samples;

/// <summary>Creates the player's input for his devices and settings, and passes it to other components together with the camera.</summary>
public sealed class GameplayUIInstaller : ManualReferenceInstaller
{
    IMotionInput? motionInput;
    ICarMotionInput? carInput;
    IShootTargetProvider? playerShootTargetProvider;
    bool cameraReported;

    /// <summary>The object with the main camera and its controller.</summary>
    public SceneObject? mainCameraBase;
    public InputManager? joystickManager;
    public InputSettingsProvider inputSettingsProvider = new();
    public PlayerTargetProvider playerTargetProvider = null!;
    public KeyboardInputManager keyboardInputManager = null!;
    public UIInitializer uiInitializer = null!;
    public PcGameplayInputManager pcGameplayInputManager = null!;
    public PlayerTargetSettingsRuntimeAuthoring? playerTargetSettingsRuntimeAuthoring;
    public ResetManager resetManager = null!;
    public GameplayCityInstaller gameplayCityInstaller = null!;
    public PlayerActorTracker playerActorTracker = null!;

    public CameraController? CameraController => mainCameraBase?.Get<CameraController>();
    public IMotionInput Input => motionInput ??= MakeInput();
    public ICarMotionInput CarInput => carInput ??= MakeCarInput();
    public IShootTargetProvider PlayerShootTargetProvider => playerShootTargetProvider ??= MakeTargetProvider();

    public Camera? MainCamera
    {
        get
        {
            if (mainCameraBase is not null)
                return mainCameraBase.Get<Camera>();
            if (!cameraReported)
                Log.Info(
                    "UIInstaller. Main camera is not set. Set the main camera object that contains the 'Camera' component in the 'mainCameraBase' field in the UIInstaller.");
            cameraReported = true;
            return Camera.Main;
        }
    }

    GeneralSettingData Settings => gameplayCityInstaller.Settings;
    bool UsesSticks => inputSettingsProvider.IsMobile;

    public override void Resolve()
    {
        uiInitializer.Construct(Settings);
        var inputSettings = inputSettingsProvider.GetInputSettings();
        pcGameplayInputManager.Construct(UsesSticks ? new EmptyInputManager() : UseKeyboard(inputSettings));
        playerTargetSettingsRuntimeAuthoring?.Construct(inputSettings);
        CameraController?.Construct(gameplayCityInstaller.sceneService, playerActorTracker);
        resetManager.Construct(gameplayCityInstaller.sceneService);
    }

    KeyboardInputManager UseKeyboard(IInputSettings inputSettings)
    {
        keyboardInputManager.Construct(inputSettings);
        joystickManager?.SwitchEnabledState(false);
        return keyboardInputManager;
    }

    /// <summary>Returns an empty input if the scene's own code moves the player, because such code reads the devices itself.</summary>
    IMotionInput MakeInput()
    {
        var camera = MainCamera;
        if (Settings is { PlayerSelected: true, BuiltInSolutionOnly: false })
            return new EmptyInput();
        return (UsesSticks, joystickManager, camera) switch
        {
            (true, { } sticks, { } eye) when Settings.PlayerSelected => new TopDownMobileMotionInput(sticks, eye),
            (true, { } sticks, _) when !Settings.PlayerSelected => new MobileMotionInput(sticks),
            (false, _, { } eye) => Settings.PlayerSelected ? new TopDownPCMotionInput(eye) : new PcMotionInput(eye),
            _ => new EmptyInput(),
        };
    }

    ICarMotionInput MakeCarInput() => (UsesSticks, joystickManager, MainCamera) switch
    {
        (true, { } sticks, { } eye) => new TopDownMobileCarMotionInput(sticks, eye),
        (false, _, { } eye) => new TopDownPCCarMotionInput(eye),
        _ => new EmptyCarInput(),
    };

    IShootTargetProvider MakeTargetProvider() => MainCamera is { } camera && Settings.PlayerSelected
        ? playerTargetProvider.Create(Input, camera, Settings.GetShotDirection(inputSettingsProvider.GetInputSettings()))!
        : new EmptyTargetProvider();
}
