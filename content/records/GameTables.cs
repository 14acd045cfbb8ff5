using Streethaul.Util;

namespace Streethaul.Content;

/// <summary>Gives a running game its content.</summary>
public static class GameTables
{
    public static void AddTo(Host host)
    {
        var assets = host.ServiceOrNew<GameAssets>();
        assets.truckData.Items = TruckTable.Trucks(host);
        assets.truckPartData.Items = TruckTable.Parts;
        assets.truckPaintData.Items = PaintTable.Paints;
        assets.missionData.Items = MissionTable.Missions;
        assets.levelData.Items = LevelTable.Levels(assets.locationData.FirstLocation);
        // The stored jobs are only offered on the built-in map. On another one, their streets don't exist.
        if (ServerSettings.Current.MapHost == ServerSettings.BuiltIn)
            host.SetService<IGameResources>(new StoredJobs());
        assets.uiData = ScreenRecords.Data;
        assets.TextureData = ScreenRecords.Pictures;
    }
}
