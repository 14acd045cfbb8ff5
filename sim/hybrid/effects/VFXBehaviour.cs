using System.Collections;

namespace Streethaul.Sim.Hybrid;

/// <summary>
/// An effect from a pool. It plays at a position or follows an entity or object, and returns to the pool when its time is up or what it
/// follows is removed.
/// </summary>
public sealed class VFXBehaviour : SceneComponent
{
    public enum TrackType
    {
        Entity = 0,
        Transform = 1,
    }

    /// <summary>
    /// An effect that follows something fades out in its last seconds, or in the second half of a short one. Otherwise all its particles
    /// would disappear at once.
    /// </summary>
    const float FadeSeconds = 3;

    Particles? vfx;

    /// <summary>The effect's own particles, and those of its layers.</summary>
    Particles[] layers = [];
    EntityManager entityManager = null!;

    /// <summary>The game time at which the effect returns to the pool; 0 for never.</summary>
    double destroyTime;

    /// <summary>How many seconds before its end the effect begins to fade.</summary>
    double fadeTime;
    Vector3 relativeOffset;
    TrackType trackType;
    bool hasEntity;
    Transform? transformToTrack;

    public Entity EntityToTrack { get; private set; }

    protected override void Wake()
    {
        vfx = Get<Particles>();
        layers = [.. Object.GetInChildren<Particles>(includeInactive: true)];
    }

    protected override void TurnedOn() => entityManager = DefaultWorldHolder.Of(Host).Entities;

    protected override void TurnedOff()
    {
        var wasPlaying = destroyTime != 0;
        Dispose();
        // The followed object was switched off, and the effect with it.
        if (wasPlaying && Get<PoolableObjectInfo>() is not { inPool: true })
            Host.StartRoutine(ReturnInNextFrame());
    }

    /// <summary>An object can't be moved to its pool while the object above it is being switched off.</summary>
    IEnumerator ReturnInNextFrame()
    {
        yield return null;
        if (!IsDestroyed && destroyTime == 0)
            ReturnToPool();
    }

    // ---- at a position ----

    /// <summary>Plays until the particles end. Those without an end play until the effect is returned to its pool.</summary>
    public void Play() => Start(vfx!.Duration > 0 ? vfx.Duration : float.PositiveInfinity);

    public void Play(Vector3 vfxPosition)
    {
        Play();
        Transform.Position = vfxPosition;
    }

    /// <summary>Plays for the lifetime of one particle.</summary>
    public void PlayOneShot() => Start(vfx!.Lifetime);

    public void PlayOneShot(Vector3 vfxPosition)
    {
        PlayOneShot();
        Transform.Position = vfxPosition;
    }

    public void Play(float duration, Vector3 vfxPosition)
    {
        Start(duration);
        Transform.Position = vfxPosition;
    }

    // ---- following an entity or object ----

    /// <param name="offset">Multiplied by the entity's forward direction, coordinate by coordinate.</param>
    public void Play(Entity entityToTrack, float duration, Vector3 offset)
    {
        Start(duration);
        EntityToTrack = entityToTrack;
        relativeOffset = offset;
        hasEntity = true;
        trackType = TrackType.Entity;
    }

    public void Play(Transform transformToTrack, float duration, Vector3 offset)
    {
        this.transformToTrack = transformToTrack;
        Start(duration);
        relativeOffset = offset;
        Transform.SetParent(transformToTrack);
        Transform.LocalPosition = offset;
        Transform.LocalRotation = Quaternion.Identity;
        hasEntity = true;
        trackType = TrackType.Transform;
    }

    void Start(float duration)
    {
        vfx!.Play();
        EndIn(duration);
        SetOpacity(1);
    }

    /// <summary>Changes the time after which the effect returns to the pool.</summary>
    public void EndIn(float seconds)
    {
        destroyTime = Host.Time.Now + seconds;
        fadeTime = Math.Min(FadeSeconds, seconds / 2);
    }

    void SetOpacity(double opacity)
    {
        foreach (var layer in layers)
            layer.Opacity = (float)Math.Clamp(opacity, 0, 1);
    }

    public void Dispose()
    {
        if (vfx is not null)
        {
            vfx.Stop();
            destroyTime = 0;
            hasEntity = false;
        }
        transformToTrack = null;
        EntityToTrack = Entity.Null;
    }

    public void ReturnToPool() => ObjectPoolHelper.ReturnToPool(Object);

    protected override void LateFrame()
    {
        if (destroyTime != 0 && Host.Time.Now > destroyTime)
            ReturnToPool();
        else if (hasEntity && !Follow())
            ReturnToPool();
        else if (hasEntity)
            SetOpacity((destroyTime - Host.Time.Now) / fadeTime);
    }

    bool Follow()
    {
        if (trackType == TrackType.Transform)
            return transformToTrack is { Object: { IsDestroyed: false, IsActiveInHierarchy: true } };
        if (!entityManager.Exists(EntityToTrack) || !entityManager.TryRead(EntityToTrack, out LocalToWorld pose))
            return false;
        Transform.Position = pose.Position + pose.Forward * relativeOffset;
        return true;
    }
}
