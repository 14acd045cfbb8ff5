namespace Streethaul.Bench;

static class Program
{
    static readonly Dictionary<string, Action> reports = new()
    {
        ["city"] = CityReport.Run,
        ["drawing"] = DrawingReport.Run,
        ["driving"] = DriveCost.Run,
        ["evening"] = EveningReport.Run,
        ["geometry"] = OutlineReport.Run,
        ["ground"] = GroundCost.Run,
        ["interface"] = InterfaceReport.Run,
        ["maps"] = MapReport.Run,
        ["smooth"] = SmoothReport.Run,
        ["streets"] = StreetReport.Run,
        ["tiles"] = TileReport.Run,
    };

    static int Main(string[] args)
    {
        var chosen = args.Length == 0 ? reports.Keys : args.ToList() as IEnumerable<string>;
        foreach (var name in chosen)
        {
            if (!reports.TryGetValue(name, out var report))
            {
                Console.Error.WriteLine($"There is no report '{name}'. There are: {string.Join(", ", reports.Keys)}");
                return 2;
            }
            Console.WriteLine($"--- {name} ---");
            report();
        }
        return Figures.AllKept ? 0 : 1;
    }
}
