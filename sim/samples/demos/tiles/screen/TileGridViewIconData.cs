namespace Streethaul.Sim.Samples.Demos;

/// <summary>The icons of the tiles, by the names of their templates.</summary>
public sealed class TileGridViewIconData : AssetRecord
{
    public SerializableObjectDictionary<string, Sprite> Data { get; } = [];

    public Sprite? GetIcon(string name) => Data.GetValueOrDefault(name);
}
