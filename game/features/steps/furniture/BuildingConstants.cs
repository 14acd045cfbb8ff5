using System.Numerics;

namespace Streethaul.Features;

/// <summary>Sizes of entrances and balconies, in metres.</summary>
public static class BuildingConstants
{
    // Lower and higher buildings get no balconies.
    public const float buildingMinHeightForBalconies = 8;
    public const float buildingMaxHeightForBalconies = 24;

    public const float balconySimple_extends_x = 1, balconySimple_extends_z = 0.5f, balconySimple_extends_y = 1.25f;
    public const float BalconyHeight = 2 * balconySimple_extends_y;
    public const int balconyColumns = 2;
    public const float balconyColumnSpacing = 8, balconyRowSpacing = 0.35f;
    public const int balconiesPerTileLimit = 5000;

    public const float buildingEntranceHeight = 2.92f, buildingEntrance_extends_x = 1.5f, buildingEntrance_extends_z = 1;

    // Distances from the wall. Without them, two surfaces would lie in the same plane and flicker.
    public const float BalconyEdgeOffset = 0.001f;
    public const float buildingEntraceOffset = 0.001f;

    public static readonly Vector3[]
        simpleBalcony_Points = Footprints.Rectangle(balconySimple_extends_x, balconySimple_extends_z),
        buildingEntrance_Points = Footprints.Rectangle(buildingEntrance_extends_x, buildingEntrance_extends_z);
}
