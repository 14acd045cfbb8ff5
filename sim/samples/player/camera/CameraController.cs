using System.Collections;
using Streethaul.Sim.Samples.Demos;

namespace Streethaul.Sim.Samples;

public sealed class CameraDictionary : SerializableObjectDictionary<CameraType, CameraRig>;

/// <summary>Changes the camera rig when the player walks, drives or flies, and shakes the camera when a car explodes near him.</summary>
public sealed class CameraController : CameraVirtualBase
{
    double shakeDisableTime;
    Routine? shakeRoutine;

    /// <summary>The widgets that are shown during the game.</summary>
    public SceneObject? canvas;
    public float noiseAmplitude; // metres by which the camera shakes
    public float noiseFrequency; // shakes per second
    public float noiseLength; // seconds for which the camera shakes
    public CameraDictionary cameras = [];

    public event Action OnCameraWarped = static () => { };

    public void Construct(ISceneService sceneService, PlayerActorTracker playerActorTracker)
    {
        Construct(playerActorTracker);
        sceneService.OnSceneUnloaded += () => SwitchCanvasState(false);
    }

    public void SwitchCanvasState(bool isActive)
    {
        if (canvas.Exists())
            canvas.SetActive(isActive);
    }

    public CameraRig? GetCamera(PlayerActorType actorType) => cameras.GetValueOrDefault(actorType switch
    {
        PlayerActorType.Car => CameraType.TopDownPersonCar,
        PlayerActorType.FreeFly => CameraType.FreeFly,
        PlayerActorType.TrackingCamera => CameraType.TrackingCamera,
        _ => CameraType.TopDownPersonPlayer,
    });

    // ---- following ----

    protected override void PlayerActorTracker_OnSwitchActor(SceneObject? newActor)
    {
        if (newActor is null)
        {
            // The camera stays where it is while the player controls no object.
            Aim(ActiveCamera, null, null);
            return;
        }
        var type = PlayerActorType.Npc;
        if (newActor.Get<PlayerActor>() is { } actor)
            type = actor.CurrentActorType;
        else
            Log.Info(
                "CameraController. The camera can't be switched. Event 'PlayerActorTracker_OnSwitchActor' PlayerActor is null. Npc camera type is taken");
        if (ActiveCamera is not null)
            StartRoutine(SwitchCamera(newActor, type));
        else
            Show(newActor, type);
    }

    IEnumerator SwitchCamera(SceneObject target, PlayerActorType newType)
    {
        Aim(ActiveCamera, null, null);
        yield return new WaitSeconds(0.05f);
        if (target.Exists())
            Show(target, newType);
    }

    void Show(SceneObject target, PlayerActorType type)
    {
        if (GetCamera(type) is not { } camera)
            return;
        ChangeCamera(camera);
        SetTarget(target.Transform);
    }

    public override void ChangeCamera(CameraRig camera)
    {
        base.ChangeCamera(camera);
        camera.NoiseAmplitude = 0;
    }

    /// <summary>A routine that moves the camera to the player at once, instead of gradually.</summary>
    public IEnumerator WarpCamera()
    {
        yield return FrameEnd.Wait;
        if (ActiveCamera is { } camera)
        {
            camera.Jump();
            camera.Enabled = false;
            camera.Enabled = true;
            yield return new WaitSeconds(0.5f);
        }
        else
            Log.Info("CameraController. Camera can't be warped, camera is not set up. Make sure the PlayerActor is spawned.");
        OnCameraWarped();
    }

    // ---- shaking ----

    /// <summary>Shakes the camera. If the camera is shaking already, the shaking is prolonged.</summary>
    public void ActivateShake()
    {
        shakeDisableTime = Host.Time.Now + noiseLength;
        if (ActiveCamera is { } camera)
        {
            camera.NoiseAmplitude = noiseAmplitude;
            camera.NoiseFrequency = noiseFrequency;
        }
        if (shakeRoutine is null or { IsDone: true })
            shakeRoutine = StartRoutine(ShakeRoutine());
    }

    IEnumerator ShakeRoutine()
    {
        while (Host.Time.Now < shakeDisableTime)
            yield return null;
        if (ActiveCamera is { } camera)
            camera.NoiseAmplitude = 0;
    }
}
