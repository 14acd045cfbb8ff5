namespace Streethaul.Content;

/// <summary>One kind of vehicle in the city's traffic.</summary>
/// <param name="Model">Each kind has a model of its own, by whose name the kind is found.</param>
/// <param name="Weight">How often the kind is spawned, relative to the other kinds.</param>
/// <param name="Mass">In kilograms.</param>
/// <param name="MaxSpeed">In km/h.</param>
/// <param name="Colors">The colours in which the kind is painted.</param>
sealed record CarKind(VehicleModel Model, float Weight, float Mass, float MaxSpeed, PropertyBlock[] Colors)
{
    /// <summary>Index in <see cref="CarKinds.All"/>.</summary>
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
