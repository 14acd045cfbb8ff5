using Streethaul.Sim.Roads;

namespace Streethaul.Content.Samples;

/// <summary>Pieces whose nodes and paths one can change one by one.</summary>
static class FreePieces
{
    /// <summary>From now on nothing makes its parts anew but a person. They stay as they are.</summary>
    public static void MakeFree(RoadSegmentCreator piece)
    {
        if (piece.roadSegmentType == RoadSegmentType.CustomSegment)
            return;
        // Nothing lays the lanes of a bent road anew as they were.
        piece.autoRecalculateCrossroad &= !piece.IsCustomStraight;
        piece.DestroyTempPath(-1);
        piece.ConvertToCustom();
        piece.Crosswalks.crosswalkConnectionType = CrosswalkConnectionType.AlongPath;
        piece.Crosswalks.customCrossWalk = true;
    }

    /// <summary>Lays all paths between the nodes anew, with everything that belongs to them.</summary>
    public static void LayPaths(RoadSegmentCreator piece)
    {
        piece.CreateAutoCrossroad();
        PutUpLights(piece);
    }

    /// <summary>A free piece gets none by itself: cars would obey lights that nobody sees.</summary>
    public static void PutUpLights(RoadSegmentCreator piece)
    {
        piece.ClearLights();
        if (piece.TrafficNodeCount < piece.Lights.minTrafficNodesCountForAddLight)
            return;
        if (piece.Lights.addPedestrianLights)
            piece.CreatePedestrianLights();
        if (piece.Lights.addTrafficLights)
            piece.CreateTrafficLights();
    }
}
