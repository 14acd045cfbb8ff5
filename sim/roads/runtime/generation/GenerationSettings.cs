namespace Streethaul.Sim.Roads.Runtime;

public sealed partial class RuntimeGenerationUtils
{
    /// <summary>How the inside of a crossroad is built.</summary>
    public class GenerationSettings
    {
        /// <summary>Km/h of paths that lead straight on.</summary>
        public float StraightSpeedLimit = 60;
        public float TurnSpeedLimit = 30;
        public TurnCurveType TurnCurveType = TurnCurveType.BezierCube;
        public int TurnWaypointCount = 9;

        /// <summary>Read by nobody yet.</summary>
        public bool AddAlong = true;

        /// <summary>Metres between the pedestrian nodes round a corner.</summary>
        public float NodeSpacing = 5;

        /// <summary>Metres; how broad people spread where they cross.</summary>
        public float NodeWidth = 1;

        /// <summary>Moves the middle of left turns, in the frame of the node at which they start.</summary>
        public Vector3 PathCornerOffset = new(1, 0, 1);
    }
}
