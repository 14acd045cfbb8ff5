using System.Numerics;

namespace Streethaul.Driving;

/// <summary>
/// Watches the autopilot, and notes in the job's record what the truck hits, which red lights it runs and where it has to back out. If
/// the truck falls below the street or gets stuck, an error is logged. A stuck truck also ends its job, so that the next one can begin.
/// </summary>
public sealed class DriveWatch : SceneComponent
{
    /// <summary>A truck that is lower than this, in metres, has fallen through the street. Streets lie at 0.</summary>
    const float LowestHeight = -1;

    /// <summary>Seconds without progress along the line after which the truck counts as stuck.</summary>
    const float SecondsUntilStuck = 120;

    const float CheckSeconds = 0.1f; // seconds between two checks for red lights
    const float LightsDistance = 15; // metres around the truck within which stop lines are checked

    public Autopilot pilot = null!;

    readonly List<StopLine> stopLines = [];
    Vector3? front;
    float sinceLights;
    DrivingLine? line;
    int farthest, hits;
    float sinceProgress;
    bool wasBacking, hasFallen;

    protected override void LateFrame()
    {
        if (MissionVisualizationManager.instance is not { terminating: false } run || Host.Service<JobLog>()?.Current is not { } record)
            return;
        NoteHits(record);
        NoteRedLights(record);
        if (pilot.IsBackingOut && !wasBacking)
            Note(record, "backed out", Transform.Position);
        wasBacking = pilot.IsBackingOut;
        if (!hasFallen && Transform.Position.Y < LowestHeight)
        {
            hasFallen = true;
            Log.Error($"The truck is {Note(record, "under the street", Transform.Position)}.");
        }
        if (NoteProgress())
            return;
        Log.Error($"The truck is {Note(record, "stuck", Transform.Position)}.");
        run.TerminateMission(eMissionTerminationTrigger.PlayerManualTrigger);
    }

    void NoteHits(JobRecord record)
    {
        if (hits == record.Job.stats.collisionCount)
            return;
        hits = record.Job.stats.collisionCount;
        if (CollisionPenaltyHandler.Instance is { recentCollisions.Count: > 0 } handler)
            Note(record, $"hit {handler.recentCollisions.MaxBy(static hit => hit.Value).Key.Object.Name}", Transform.Position);
    }

    void NoteRedLights(JobRecord record)
    {
        if (Host.Service<ICityTraffic>() is not { } traffic)
            return;
        sinceLights += Host.Time.Delta;
        if (sinceLights < CheckSeconds)
            return;
        sinceLights = 0;
        var now = pilot.Front;
        traffic.FindStopLines(now, LightsDistance, stopLines);
        // A truck that backs out may cross the stop lines of other lanes.
        var drivesOn = !pilot.IsBackingOut && pilot.truck.currentSpeed > 0;
        if (drivesOn && front is { } before && stopLines.Exists(s => s.Signal == JunctionSignal.Red && s.IsCrossed(before, now)))
        {
            record.RedLights++;
            Note(record, "ran a red light", now);
        }
        front = now;
    }

    /// <summary>Returns false if the truck has made no progress for too long.</summary>
    bool NoteProgress()
    {
        sinceProgress += Host.Time.Delta;
        if (pilot.Line != line || pilot.ReachedPoint > farthest)
        {
            line = pilot.Line;
            farthest = pilot.ReachedPoint;
            sinceProgress = 0;
        }
        return sinceProgress < SecondsUntilStuck;
    }

    static JobRecord.Mishap Note(JobRecord record, string what, Vector3 place)
    {
        record.Mishaps.Add(new(what, TileData.Origin.ToCoordinate(place), place));
        return record.Mishaps[^1];
    }
}
