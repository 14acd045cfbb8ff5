using Streethaul.Sim.Samples.Level;

namespace Streethaul.Sim.Samples;

/// <summary>A box that a trigger covers, relative to its object. Each of its colliders adds one to the trigger's buffer.</summary>
public record struct TriggerVolume(Vector3 Center, Vector3 Size);

sealed class TriggerVolumeBaker : Baker<Collider>
{
    protected override void Bake(Collider authored)
    {
        if (!authored.IsTrigger)
            return;
        var trigger = GetEntity();
        var volumes = Entities.Has<DynamicBuffer<TriggerVolume>>(trigger)
            ? Entities.Buffer<TriggerVolume>(trigger)
            : AddBuffer<TriggerVolume>(trigger);
        volumes.Add(new TriggerVolume(authored.Bounds.Center, authored.Bounds.Size));
    }
}

/// <summary>
/// Finds out which triggers an entity enters, stays in and leaves. It does so for every entity with a buffer for these events.
/// </summary>
[CreatedOnRequest]
[RunsIn<PhysicsTriggerGroup>]
public sealed class StatefulTriggerEventSystem : EntitySystem
{
    // Size of a standing person in metres.
    const float Radius = 0.3f, Height = 1.8f;

    static readonly TriggerVolume defaultVolume = new(Vector3.Zero, new Vector3(TriggerAuthoring.DefaultTriggerSize));

    readonly List<Entity> inside = [];
    Query watchers = null!, triggers = null!;

    protected override void OnCreate()
    {
        watchers = Entities.Query().All<DynamicBuffer<StatefulTriggerEvent>, LocalTransform>();
        triggers = Entities.Query().All<TriggerComponent, LocalToWorld>();
        RunsOnlyWith(watchers);
    }

    protected override void OnUpdate()
    {
        foreach (var chunk in watchers)
        {
            var buffers = chunk.Read<DynamicBuffer<StatefulTriggerEvent>>();
            var poses = chunk.Read<LocalTransform>();
            foreach (var i in chunk)
                Update(chunk.Entities[i], buffers[i], poses[i].Position);
        }
    }

    void Update(Entity watcher, DynamicBuffer<StatefulTriggerEvent> events, Vector3 feet)
    {
        FindInside(feet);
        for (var i = events.Length - 1; i >= 0; i--)
        {
            var other = events[i].GetOtherEntity(watcher);
            if (events[i].State == StatefulEventState.Exit)
                events.RemoveAt(i);
            else
                events[i] = new StatefulTriggerEvent(
                    watcher,
                    other,
                    inside.Remove(other) ? StatefulEventState.Stay : StatefulEventState.Exit);
        }
        foreach (var other in inside)
            events.Add(new StatefulTriggerEvent(watcher, other, StatefulEventState.Enter));
    }

    void FindInside(Vector3 feet)
    {
        inside.Clear();
        foreach (var chunk in triggers)
        {
            var matrices = chunk.Read<LocalToWorld>();
            var volumes = chunk.Read<DynamicBuffer<TriggerVolume>>();
            foreach (var i in chunk)
                if (ReachesAny(volumes.IsEmpty ? [defaultVolume] : volumes[i].AsSpan(), matrices[i].Value, feet))
                    inside.Add(chunk.Entities[i]);
        }
    }

    static bool ReachesAny(ReadOnlySpan<TriggerVolume> volumes, in Matrix4x4 triggerMatrix, Vector3 feet)
    {
        foreach (ref readonly var volume in volumes)
            if (Reaches(volume, triggerMatrix, feet))
                return true;
        return false;
    }

    static bool Reaches(in TriggerVolume volume, in Matrix4x4 triggerMatrix, Vector3 feet)
    {
        var from = feet - Vector3.Transform(volume.Center, triggerMatrix);
        var half = volume.Size / 2;
        return IsWithin(triggerMatrix.X.AsVector3(), half.X, -Radius, Radius)
            && IsWithin(triggerMatrix.Y.AsVector3(), half.Y, 0, Height)
            && IsWithin(triggerMatrix.Z.AsVector3(), half.Z, -Radius, Radius);

        // Compares in metres. The trigger's axis is as long as its scale.
        bool IsWithin(Vector3 axis, float half, float low, float high)
        {
            var scale = axis.Length();
            var place = Vector3.Dot(from, axis) / scale;
            return place + low <= half * scale && place + high >= -half * scale;
        }
    }
}
