namespace Streethaul.Content;

/// <summary>One kind of vehicle in the city's traffic.</summary>
/// <param name="Model">Its own: the kind is known by the name of its model.</param>
/// <param name="Weight">How often it is met, beside the others.</param>
/// <param name="Mass">Kilograms.</param>
/// <param name="MaxSpeed">Km/h.</param>
/// <param name="Colors">What it may be painted in.</param>
sealed record CarKind(VehicleModel Model, float Weight, float Mass, float MaxSpeed, PropertyBlock[] Colors)
{
    /// <summary>Its place among all kinds.</summary>
    public int Number => CarKinds.All.TakeWhile(kind => kind.Model != Model).Count();

    public PropertyBlock PaintFor(int choice) => Colors[choice % Colors.Length];
}

static class CarKinds
{
    static readonly PropertyBlock[] paints = Array.ConvertAll(
        ["e8b23a", "7a5ea8", "4fa3a5", "f0efe8", "b5473c", "2f7fc1", "3d4650", "9aa3aa"], hex =>
        {
            var block = new PropertyBlock();
            block.SetColor("_Color", Color.Hex(hex));
            return block;
        });

    static readonly PropertyBlock[] yellow = [paints[0]], white = [paints[3]], blue = [paints[5]];

    public static readonly IReadOnlyList<CarKind> All =
    [
        new(CarModels.Sedan, 30, 1300, 80, paints),
        new(CarModels.Hatchback, 28, 1150, 80, paints),
        new(CarModels.Estate, 14, 1400, 80, paints),
        new(VanModel.Van, 10, 2200, 80, paints),
        new(CarModels.Taxi, 7, 1300, 80, yellow),
        new(CarModels.Pickup, 5, 1600, 80, paints),
        new(LorryModel.BoxLorry, 3, 4500, 70, paints),
        new(BusModel.Bus, 2, 9000, 40, blue),
        new(CarModels.Police, 1, 1350, 90, white),
    ];

    public static CarKind Of(VehicleModel model) => All.First(kind => kind.Model == model);
}
