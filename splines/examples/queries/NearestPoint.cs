namespace Streethaul.Splines.Examples;

/// <summary>
/// An example object that rises from the ground at a random position, moves to the nearest point of a spline, and sinks into the ground.
/// </summary>
public sealed class NearestPoint : SceneComponent
{
    public enum State { IDLE, MOVING_UP, WAIT_BEFORE_MOVE, MOVING, AT_TARGET, MOVING_DOWN }

    /// <summary>How deep the object is hidden, in metres.</summary>
    const float hidden = 4;

    /// <summary>A height above all ground, from which the ground is searched.</summary>
    const float above = 50;

    /// <summary>The length of the search for the ground.</summary>
    const float farDown = 10000;

    public Spline spline = null!;

    /// <summary>A factor for how far the object gets: if it is less than 1, the object stops before its target.</summary>
    public float speed = 1;

    /// <summary>The largest distance of start positions from the origin, in x and in z. In metres.</summary>
    public float spawnRange;
    public float groundOffset;

    Vector3 fromPosition, toPosition;
    float timer;

    public State state { get; private set; }

    protected override void EachFrame()
    {
        switch (state)
        {
            case State.IDLE:
                Hide();
                break;
            case State.WAIT_BEFORE_MOVE:
                if (HasWaited())
                    Go(State.MOVING_UP, Transform.Position + new Vector3(0, groundOffset + hidden, 0));
                break;
            case State.MOVING_UP:
                Move();
                if (timer >= 1)
                    Go(State.MOVING, spline.GetNearestPoint(Transform.Position));
                break;
            case State.MOVING:
                Walk();
                break;
            case State.AT_TARGET:
                if (HasWaited())
                    Go(State.MOVING_DOWN, Transform.Position - new Vector3(0, hidden, 0));
                break;
            case State.MOVING_DOWN:
                Move();
                if (timer >= 1)
                    Go(State.IDLE, default);
                break;
        }
    }

    void Go(State next, Vector3 to)
    {
        state = next;
        timer = 0;
        fromPosition = Transform.Position;
        toPosition = to;
    }

    bool HasWaited() => (timer += Host.Time.Delta) >= 1;

    /// <summary>
    /// Hides the object in the ground at a random position. If there is no ground, tries another position in the next frame.
    /// </summary>
    void Hide()
    {
        var position = new Vector3(Host.Random.Between(-spawnRange, spawnRange), above, Host.Random.Between(-spawnRange, spawnRange));
        if (!FindGround(position, out var ground))
            return;
        Transform.Position = ground - new Vector3(0, hidden, 0);
        Go(State.WAIT_BEFORE_MOVE, default);
    }

    void Move()
    {
        timer += Host.Time.Delta;
        var share = EasingUtility.EvaluateEasing(Math.Clamp(timer, 0, 1), Easing.EASE_IN_OUT_SINE) * speed;
        Transform.Position = Vector3.Lerp(fromPosition, toPosition, Math.Clamp(share, 0, 1));
    }

    void Walk()
    {
        if (GeneralUtility.IsEqual(toPosition.OnGround(), Transform.Position.OnGround(), GeneralUtility.Tolerance))
        {
            Go(State.AT_TARGET, default);
            return;
        }
        Move();
        if (FindGround(Transform.Position + new Vector3(0, above, 0), out var ground))
            Transform.Position = ground + new Vector3(0, groundOffset, 0);
    }

    bool FindGround(Vector3 from, out Vector3 ground)
    {
        var isThere = PhysicsWorld.Of(Host).Raycast(from, -Vector3.UnitY, farDown, out var hit);
        ground = hit.Point;
        return isThere;
    }
}
