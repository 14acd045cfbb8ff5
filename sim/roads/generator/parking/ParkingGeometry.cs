namespace Streethaul.Sim.Roads;

/// <summary>Calculates the positions of places in a parking line.</summary>
public static class ParkingGeometry
{
    /// <summary>The preset for new lines; null if a shared one is needed, but none is selected.</summary>
    public static ParkingLineSettingsContainer? GetCurrentParkingLineSettings(this RoadSegmentCreator creator) =>
        creator.Parking.parkingConfigType == ParkingConfigType.Temp
            ? creator.Parking.tempParkingLineSettings
            : creator.roadSegmentCreatorConfig.GetParkingLineConfig;

    internal static ParkingLineSettings GetParkingSettings(this RoadSegmentCreator creator) =>
        creator.GetCurrentParkingLineSettings()?.ParkingLineSettings
        ?? throw new InvalidOperationException("No preset for parking places is selected");

    public static Vector3 GetLineStartPointWorld(this RoadSegmentCreator creator) =>
        creator.Transform.ToWorld(creator.GetParkingSettings().LineStartPointLocal);

    public static Vector3 GetLineDirection(this RoadSegmentCreator creator) =>
        Vector3.Transform(creator.GetParkingSettings().LineDirection, creator.Transform.Rotation);

    /// <summary>The direction in which cars are parked.</summary>
    public static Vector3 GetNodeDirection(this RoadSegmentCreator creator) =>
        Vector3.Transform(creator.GetCurrentParkingLineSettings()!.NodeDirection, creator.Transform.Rotation);

    /// <summary>Offset from the first place.</summary>
    public static Vector3 GetLineOffset(this RoadSegmentCreator creator, int place) =>
        GetLineOffset(creator.GetParkingSettings(), creator.GetLineDirection(), creator.GetNodeDirection(), place);

    /// <summary>Offset from the first place, relative to the road piece.</summary>
    public static Vector3 GetLocalLineOffset(this ParkingLineSettings settings, int place) =>
        GetLineOffset(settings, settings.LineDirection, settings.NodeDirection, place);

    /// <summary>Cars that are parked across the line need their width, those along the line their length.</summary>
    static Vector3 GetLineOffset(ParkingLineSettings settings, Vector3 direction, Vector3 nodeDirection, int place)
    {
        var along = Math.Min(MathF.Abs(Vector3.Dot(direction, nodeDirection)), 1);
        return direction * (place * (float.Lerp(settings.PlaceSize.X, settings.PlaceSize.Z, along) + settings.ParkingPlaceSpacingOffset));
    }

    /// <summary>A node faces the cars that drive to it.</summary>
    public static Quaternion GetNodeRotation(this RoadSegmentCreator creator) => Rotations.Look(-creator.GetNodeDirection());

    public static Vector3 GetParkingPedestrianNodePosition(this RoadSegmentCreator creator, Vector3 nodePosition) =>
        nodePosition - Vector3.Transform(creator.GetParkingSettings().ParkingNodeOffset, creator.GetNodeRotation());

    public static Vector3 GetEnterParkingPedestrianNodePosition(this RoadSegmentCreator creator, Vector3 nodePosition) =>
        nodePosition - Vector3.Transform(creator.GetParkingSettings().ParkingEnterNodeOffset, creator.GetNodeRotation());
}
