namespace Streethaul.Sim.Roads.Runtime;

public sealed partial class RuntimeGenerationUtils
{
    /// <summary>How the inside of a junction is built.</summary>
    public class GenerationSettings
    {
        /// <summary>For paths that lead straight on, in km/h.</summary>
        public float StraightSpeedLimit = 60;
        public float TurnSpeedLimit = 30;
        public TurnCurveType TurnCurveType = TurnCurveType.BezierCube;
        public int TurnWaypointCount = 9;

        /// <summary>Not used yet.</summary>
        public bool AddAlong = true;

        /// <summary>Metres between the pedestrian nodes round a corner.</summary>
        public float NodeSpacing = 5;

        /// <summary>Width of crosswalks and of the walkways round corners, in metres.</summary>
        public float NodeWidth = 1;

        /// <summary>
        /// Metres by which the middle of left turns is moved, along the axes of the node at which they start. So two oncoming cars that
        /// both turn left can pass each other. Where only two roads meet, the axes are always those of the first node.
        /// </summary>
        public Vector3 PathCornerOffset = new(1, 0, 1);
    }
}
