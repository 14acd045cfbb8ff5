namespace Streethaul.Visual;

/// <summary>Adds details to a building that the map doesn't contain, such as a roof, awnings and paving.</summary>
public interface IHouseTrim
{
    void AddTo(BuildingPolygon house, bool isNear);
    void Remove();
}
