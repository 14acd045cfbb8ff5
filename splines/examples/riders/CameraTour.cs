namespace Streethaul.Splines.Examples;

/// <summary>Moves a camera from viewpoint to viewpoint. At each viewpoint it moves slowly backwards.</summary>
public sealed class CameraTour : SceneComponent
{
    public enum State { IDLE, TRANSITION }

    public List<Transform> cameraPoints = [];

    /// <summary>Speed at a viewpoint in metres per second.</summary>
    public float idleSpeed;

    /// <summary>Time at a viewpoint, in seconds.</summary>
    public float idleTime;

    /// <summary>Time between two viewpoints, in seconds.</summary>
    public float transitionTime;

    /// <summary>The index of the current viewpoint.</summary>
    public int cameraPoint;

    float timer;
    Vector3 positionFrom;
    Quaternion rotationFrom;

    public State state { get; private set; }

    protected override void FirstFrame()
    {
        if (cameraPoints.Count == 0)
            Log.Error("No camera points assigned.");
        else
            Transform.Place(cameraPoints[cameraPoint].Position, cameraPoints[cameraPoint].Rotation);
    }

    protected override void EachFrame()
    {
        if (cameraPoints.Count == 0)
            return;
        timer += Host.Time.Delta;
        if (state == State.IDLE)
            Drift();
        if (state == State.TRANSITION)
            Glide();
    }

    void Drift()
    {
        Transform.Position -= Transform.Forward * idleSpeed * Host.Time.Delta;
        if (timer <= idleTime)
            return;
        state = State.TRANSITION;
        timer = 0;
        cameraPoint = (cameraPoint + 1) % cameraPoints.Count;
        positionFrom = Transform.Position;
        rotationFrom = Transform.Rotation;
    }

    void Glide()
    {
        var share = timer < transitionTime
            ? Math.Clamp(EasingUtility.EvaluateEasing(timer / transitionTime, Easing.EASE_IN_OUT_CUBIC), 0, 1)
            : 1;
        var to = cameraPoints[cameraPoint];
        Transform.Place(
            Vector3.Lerp(positionFrom, to.Position, share),
            Quaternion.Normalize(Quaternion.Lerp(rotationFrom, to.Rotation, share)));
        if (timer < transitionTime)
            return;
        state = State.IDLE;
        timer = 0;
    }
}
