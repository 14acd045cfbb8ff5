using Streethaul.Splines;

namespace Streethaul.Sim.Samples.Demos.CustomRoads;

/// <summary>A road whose centre line is a spline.</summary>
public class SplineRoad : RoadBase
{
    public Spline splineContainer = null!;

    /// <summary>Distance between two waypoints in metres.</summary>
    public float waypointInterval = 1;
    public float speedLimit = 60;

    protected override void Attached() => splineContainer ??= Get<Spline>()!;

    public Vector3 GetPosition(bool isStart) => LocalToWorld(splineContainer.GetPosition(isStart ? 0 : 1, Space.Self));

    /// <summary>The rotation at one end, facing along the spline.</summary>
    public Quaternion GetRotation(bool isStart) =>
        Rotations.Look(Vector3.TransformNormal(splineContainer.GetDirection(isStart ? 0 : 1, Space.Self), Transform.World));

    public Vector3 LocalToWorld(Vector3 position) => Transform.ToWorld(position);

    /// <summary>
    /// Lanes in the direction of the spline lie on its right, and belong to the node at its start. The others belong to the node at its
    /// end.
    /// </summary>
    public override void GenerateWaypoints()
    {
        if (!(waypointInterval > 0))
            throw new ArgumentException($"The distance between waypoints has to be positive, but it is {waypointInterval} m.");
        nodes.Clear();
        nodes.Add(new NodeData { Position = GetPosition(isStart: true), Rotation = GetRotation(isStart: true) * Rotations.Yaw(180) });
        nodes.Add(new NodeData { Position = GetPosition(isStart: false), Rotation = GetRotation(isStart: false) });
        var step = waypointInterval / splineContainer.GetWorldLength();
        for (var lane = 0; lane < laneCount; lane++)
        {
            var offset = laneWidth * (0.5f + lane);
            GenerateLaneWaypoints(offset, step, forward: true);
            GenerateLaneWaypoints(-offset, step, forward: false);
        }
    }

    /// <param name="step">Distance between two waypoints as a share of the spline's length.</param>
    void GenerateLaneWaypoints(float offset, float step, bool forward)
    {
        var lane = new PathData { SpeedLimit = speedLimit };
        float share = 0;
        AddWaypoint(offset, 0, lane);
        while (share + step <= 1)
        {
            share += step;
            AddWaypoint(offset, share, lane);
        }
        if (share != 1)
            AddWaypoint(offset, 1, lane);
        if (!forward)
            lane.Waypoints.Reverse();
        nodes[forward ? 0 : 1].Paths.Add(lane);
    }

    /// <param name="offset">Metres to the right of the spline.</param>
    /// <param name="share">Share of the spline's length, from 0 to 1.</param>
    void AddWaypoint(float offset, float share, PathData lane)
    {
        var time = splineContainer.FixedTimeToTime(share);
        var ahead = Rotations.Look(splineContainer.GetDirection(time, Space.Self));
        lane.Waypoints.Add(LocalToWorld(splineContainer.GetPosition(time, Space.Self) + Vector3.Transform(Vector3.UnitX, ahead) * offset));
    }
}
