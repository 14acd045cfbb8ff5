/*
 * Turns the lists and image arrays of the content tables into dictionaries by id or kind, which
 * the static lookups of the tables read through Current. A lookup has no entries until the Add
 * method for its table has run. AddMissions needs the levels as well, because it also groups the
 * missions by level.
 */
namespace Streethaul.Shell;

/// <summary>
/// The tables of the running game, by id or kind. Each hub creates new ones, and the static lookups of the tables refer to them.
/// </summary>
public sealed class DefinitionLookups
{
    public readonly Dictionary<eUIType, UIElementDefinition> UiDefinitions = [];
    public readonly Dictionary<eUIType, Template?> UiTemplates = [];
    public readonly Dictionary<eIconType, Sprite?> Icons = [];
    public readonly Dictionary<eTruckPaint, Sprite?> PaintIcons = [];
    public readonly Dictionary<eCargoType, Sprite?> CargoIcons = [];
    public readonly Dictionary<int, TruckPartDefinition> TruckParts = [];
    public readonly Dictionary<int, TruckDefinition> Trucks = [];
    public readonly Dictionary<eTruckPaint, TruckPaintDefinition> Paints = [];
    public readonly Dictionary<eLocation, LocationDefinition> Locations = [];
    public readonly Dictionary<int, MissionDefinition> Missions = [];
    /// <summary>
    /// One list for each difficulty, found by the enum's number, so a fourth difficulty needs a
    /// fourth list here.
    /// </summary>
    public readonly List<MissionDefinition>[] MissionsByDifficulty = [[], [], []];
    public readonly Dictionary<int, List<MissionDefinition>> MissionsByLevel = [];
    public readonly List<LevelDefinition> Levels = [];

    /// <summary>
    /// Without a current host, or if the host has no tables, each call returns another empty
    /// object, so lookups find nothing and anything added to it is lost.
    /// </summary>
    public static DefinitionLookups Current => Host.Current?.Service<DefinitionLookups>() ?? new DefinitionLookups();

    public void AddScreens(UIData data)
    {
        // The first definition of a screen type is kept, whereas a later truck or part replaces
        // one with the same id.
        foreach (var definition in data.Items)
            UiDefinitions.TryAdd(definition.Type, definition);
        for (var type = 0; type < (int)eUIType.Count; type++)
            UiTemplates[(eUIType)type] = data.uiTemplates.ElementAtOrDefault(type);
    }

    public void AddTextures(TextureData data)
    {
        Fill(Icons, data.uiIcons, (int)eIconType.Count);
        Fill(PaintIcons, data.truckPaintIcons, (int)eTruckPaint.Count);
        Fill(CargoIcons, data.cargoIcons, (int)eCargoType.Count);
    }

    static void Fill<TKind>(Dictionary<TKind, Sprite?> lookup, Sprite?[] images, int count) where TKind : struct, Enum
    {
        // GetValues sorts by number, so position i holds the kind with the number i, and Count
        // comes last. With three images for the four cargo types, OilTanker gets null.
        var kinds = Enum.GetValues<TKind>();
        for (var i = 0; i < count; i++)
            lookup[kinds[i]] = images.ElementAtOrDefault(i);
    }

    public void AddTruckParts(TruckPartData data)
    {
        foreach (var part in data.Items)
            TruckParts[part.id] = part;
    }

    public void AddTrucks(TruckData data)
    {
        foreach (var truck in data.Items)
            Trucks[truck.id] = truck;
    }

    public void AddPaints(TruckPaintData data)
    {
        // Add throws if a paint occurs twice.
        foreach (var paint in data.Items)
            Paints.Add(paint.paint, paint);
    }

    public void AddLocations(LocationData data)
    {
        foreach (var location in data.Items)
            Locations.Add(location.location, location);
    }

    public void AddMissions(MissionData missions, LevelData levels)
    {
        // A mission that needs level 2 is listed under level 2 and again under each higher level.
        foreach (var level in levels.Items)
            MissionsByLevel.Add(level.Level, missions.Items.FindAll(m => m.playerLevelRequirement <= level.Level));
        foreach (var mission in missions.Items)
        {
            Missions[mission.id] = mission;
            MissionsByDifficulty[(int)mission.difficulty].Add(mission);
        }
    }

    public void AddLevels(LevelData data) => Levels.AddRange(data.Items);
}
