namespace Streethaul.Sim.Roads.Runtime;

public static partial class RoadSceneUtils
{
    /// <summary>The centre line of one street, as the game hands it over.</summary>
    public class RawPathData(List<Vector3> waypoints)
    {
        public List<Vector3> Waypoints = [.. waypoints];

        /// <summary>Metres a second; 0 leaves it to the builder.</summary>
        public float SpeedLimit;

        /// <summary>Null takes the builder's own settings.</summary>
        public StraightSegmentSettings? StraightSegmentSettings;

        public RawPathData(List<Vector3> waypoints, StraightSegmentSettings? straightSegmentSettings) : this(waypoints) =>
            StraightSegmentSettings = straightSegmentSettings;

        public void SetSpeedLimitByKmh(float speedLimitKmh) => SpeedLimit = speedLimitKmh / 3.6f;
    }
}
