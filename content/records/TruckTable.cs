namespace Streethaul.Content;

/// <summary>The trucks that the player can own, with their original parts.</summary>
static class TruckTable
{
    public static List<TruckDefinition> Trucks(Host host) =>
    [
        new()
        {
            id = 1,
            nameIdentifier = "Steppe 420",
            defaultPaint = eTruckPaint.Green,
            startingPartsIDs = [1, 2, 3, 4],
            truckAttributes =
            [
                new() { Key = eTruckAttribute.MaxDurability, Value = 100 },
                new() { Key = eTruckAttribute.MaxFuel, Value = 300 },
                new() { Key = eTruckAttribute.MaxDirtiness, Value = 1 },
                new() { Key = eTruckAttribute.MaxSpeed, Value = 130 },
                new() { Key = eTruckAttribute.MaxCargo, Value = 18000 },
            ],
            truckMaterials =
            [
                new() { types = [eTruckMaterialType.MainColor, eTruckMaterialType.Wear], material = TruckMaterials.PaintOf(host) },
                new() { types = [eTruckMaterialType.Wear], material = TruckMaterials.UnpaintedOf(host) },
            ],
        },
    ];

    public static readonly List<TruckPartDefinition> Parts =
    [
        Part(1, "Steppe diesel 420", eTruckPart.Engine),
        Part(2, "Highway tyres", eTruckPart.Wheels),
        Part(3, "Steel bumper", eTruckPart.Bumper),
        Part(4, "Upright exhaust", eTruckPart.Exhaust),
    ];

    static TruckPartDefinition Part(int id, string name, eTruckPart slot) => new()
    {
        id = id,
        nameIdentifier = name,
        type = slot,
        compatibility = [1],
        truckPartAttributes =
        [
            new() { Key = eTruckPartAttribute.MaxDurability, Value = 100 }, new() { Key = eTruckPartAttribute.MaxDirtiness, Value = 1 },
        ],
    };
}
