namespace Streethaul.Shell;

/// <summary>All tables with the game's content. The hub converts them to <see cref="DefinitionLookups"/>.</summary>
public sealed class GameAssets : AssetRecord
{
    public TruckData truckData = new();
    public TruckPartData truckPartData = new();
    public MissionData missionData = new();
    public LevelData levelData = new();
    public TruckPaintData truckPaintData = new();
    public LocationData locationData = new();
    public UIData uiData = new();
    public TextureData TextureData = new();
}
