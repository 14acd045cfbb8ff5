namespace Streethaul.Sim.Roads.Runtime;

public static partial class RoadSceneUtils
{
    /// <summary>The centre line of one street, from which roads are built.</summary>
    public class RawPathData(List<Vector3> waypoints)
    {
        public List<Vector3> Waypoints = [.. waypoints];

        /// <summary>In metres a second; 0 for the builder's own value.</summary>
        public float SpeedLimit;

        /// <summary>Null for the builder's own settings.</summary>
        public StraightSegmentSettings? StraightSegmentSettings;

        public RawPathData(List<Vector3> waypoints, StraightSegmentSettings? straightSegmentSettings) : this(waypoints) =>
            StraightSegmentSettings = straightSegmentSettings;

        public void SetSpeedLimitByKmh(float speedLimitKmh) => SpeedLimit = speedLimitKmh / 3.6f;
    }
}
