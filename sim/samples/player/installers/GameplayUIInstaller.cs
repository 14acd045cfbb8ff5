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
        var mainCamera = MainCamera;
        if (Settings is { PlayerSelected: true, BuiltInSolutionOnly: false })
            return new EmptyInput();
        return (UsesSticks, joystickManager, mainCamera) switch
        {
            (true, { } joysticks, { } camera) when Settings.PlayerSelected => new TopDownMobileMotionInput(joysticks, camera),
            (true, { } joysticks, _) when !Settings.PlayerSelected => new MobileMotionInput(joysticks),
            (false, _, { } camera) => Settings.PlayerSelected ? new TopDownPCMotionInput(camera) : new PcMotionInput(camera),
            _ => new EmptyInput(),
        };
    }

    ICarMotionInput MakeCarInput() => (UsesSticks, joystickManager, MainCamera) switch
    {
        (true, { } joysticks, { } camera) => new TopDownMobileCarMotionInput(joysticks, camera),
        (false, _, { } camera) => new TopDownPCCarMotionInput(camera),
        _ => new EmptyCarInput(),
    };

    IShootTargetProvider MakeTargetProvider() => MainCamera is { } mainCamera && Settings.PlayerSelected
        ? playerTargetProvider.Create(Input, mainCamera, Settings.GetShotDirection(inputSettingsProvider.GetInputSettings()))!
        : new EmptyTargetProvider();
}
