/*
 * Builds the player's input and aim objects on first request and keeps them, so that all callers
 * share the same instances. What is built depends on the general settings, the main camera and the
 * joystick manager; without a camera, all three objects are empty versions. Resolve is a separate
 * step that sets up the UI, the gameplay keys, the camera controller and the reset manager. The
 * input properties do not need Resolve to have run, only the references to be set.
 */
using Streethaul.Sim.Samples.Demos;

namespace Streethaul.Sim.Samples;

/// <summary>Creates the player's input for his devices and settings, and passes it to other components together with the camera.</summary>
public sealed class GameplayUIInstaller : ManualReferenceInstaller
{
    IMotionInput? motionInput;
    ICarMotionInput? carInput;
    IShootTargetProvider? playerShootTargetProvider;
    /// <summary>
    /// Keeps the hint about the missing camera from being logged again at each read of MainCamera,
    /// which several methods here make.
    /// </summary>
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

    /// <summary>
    /// Null if mainCameraBase is not set. Unlike MainCamera it has no fallback, and Resolve then
    /// skips the controller.
    /// </summary>
    public CameraController? CameraController => mainCameraBase?.Get<CameraController>();
    /// <summary>
    /// The choice is made once. If the settings or the camera change later, the object that was
    /// built first stays in use.
    /// </summary>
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

    /// <summary>The settings for aiming with sticks, or with the mouse.</summary>
    public PlayerTargetSettings AimSettingsFor(bool isOnSticks) =>
        Settings.GetPlayerTargetSettings(new InputSettings(inputSettingsProvider.IsMobilePlatform, isOnSticks));

    public override void Resolve()
    {
        uiInitializer.Construct(Settings);
        var inputSettings = inputSettingsProvider.GetInputSettings();
        // On a mobile platform the keyboard manager is never constructed here and has no
        // containers, so adding a listener to it would throw. The empty manager accepts the same
        // calls and ignores them.
        pcGameplayInputManager.Construct(inputSettings.CurrentMobilePlatform ? new EmptyInputManager() : UseKeyboard(inputSettings));
        playerTargetSettingsRuntimeAuthoring?.Construct(inputSettings);
        CameraController?.Construct(gameplayCityInstaller.sceneService, playerActorTracker);
        resetManager.Construct(gameplayCityInstaller.sceneService);
    }

    /// <summary>
    /// Construct has to come before the return, because it creates the containers in which the
    /// gameplay keys are registered. The sticks start switched off, and TakesUpOtherDevice can
    /// switch them on later.
    /// </summary>
    KeyboardInputManager UseKeyboard(IInputSettings inputSettings)
    {
        keyboardInputManager.Construct(inputSettings);
        joystickManager?.SwitchEnabledState(false);
        return keyboardInputManager;
    }

    /// <summary>Returns an empty input if the scene's own code moves the player, because such code reads the devices itself.</summary>
    IMotionInput MakeInput()
    {
        // BuiltInSolutionOnly only matters if a player is selected. Without one, input is still
        // built, but as a plain PcMotionInput, without the turn by the camera's heading that
        // TopDownPCMotionInput adds.
        if (Settings is { PlayerSelected: true, BuiltInSolutionOnly: false } || MainCamera is not { } camera)
            return new EmptyInput();
        IMotionInput keys = Settings.PlayerSelected ? new TopDownPCMotionInput(camera) : new PcMotionInput(camera);
        if (joystickManager is not { } joysticks)
            return keys;
        IMotionInput sticks = Settings.PlayerSelected ? new TopDownMobileMotionInput(joysticks, camera) : new MobileMotionInput(joysticks);
        return new MotionInputOfLastDevice(Host.Input, sticks, keys);
    }

    ICarMotionInput MakeCarInput()
    {
        if (MainCamera is not { } camera)
            return new EmptyCarInput();
        var keys = new TopDownPCCarMotionInput(camera);
        return joystickManager is { } joysticks
            ? new CarInputOfLastDevice(Host.Input, new TopDownMobileCarMotionInput(joysticks, camera), keys)
            : keys;
    }

    IShootTargetProvider MakeTargetProvider()
    {
        // Aiming needs a selected player as well as a camera, so this can return an empty provider
        // while Input still works.
        if (MainCamera is not { } camera || !Settings.PlayerSelected)
            return new EmptyTargetProvider();
        // Uses the Input property and not the field, so that the motion input is created first if
        // necessary. This cannot loop, because MakeInput does not ask for the target provider. The
        // direction source is fixed here from the settings for sticks.
        var sticks = playerTargetProvider.Create(Input, camera, AimSettingsFor(isOnSticks: true).PlayerShootDirectionSource)!;
        return new AimOfLastDevice(Host.Input, sticks, new PlayerShootMouseTargetProvider(camera));
    }
}
