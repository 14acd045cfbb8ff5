namespace Streethaul.Visual;

/// <summary>Adds what the map doesn't tell about a building, such as its roof, awnings and paving.</summary>
public interface IHouseTrim
{
    void AddTo(BuildingPolygon house, bool isNear);
    void Remove();
}
