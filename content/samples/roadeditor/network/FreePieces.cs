using Streethaul.Sim.Roads;

namespace Streethaul.Content.Samples;

/// <summary>Free pieces are those whose nodes and paths the user can change one by one.</summary>
static class FreePieces
{
    /// <summary>Turns a piece into a free one. Its nodes and paths stay as they are.</summary>
    public static void MakeFree(RoadSegmentCreator piece)
    {
        if (piece.roadSegmentType == RoadSegmentType.CustomSegment)
            return;
        if (piece.IsCustomStraight)
        {
            piece.autoRecalculateCrossroad = false; // the lanes of a bent road can't be generated again exactly as they were
            BentLanes.RiseEvenly(piece);
        }
        piece.DestroyTempPath(-1);
        piece.ConvertToCustom();
        piece.Crosswalks.crosswalkConnectionType = CrosswalkConnectionType.AlongPath;
        piece.Crosswalks.customCrossWalk = true;
    }

    /// <summary>Creates all paths between the nodes again, with everything that belongs to them.</summary>
    public static void RecreatePaths(RoadSegmentCreator piece)
    {
        piece.CreateAutoCrossroad();
        AddLightPosts(piece);
    }

    /// <summary>
    /// Adds the light posts of a free piece. They aren't added automatically, and cars would wait at lights that the player can't see.
    /// </summary>
    public static void AddLightPosts(RoadSegmentCreator piece)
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
