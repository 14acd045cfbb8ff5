namespace Streethaul.Visual;

/// <summary>A component of the object that shows a house, which adds what the map doesn't tell: a roof, awnings, paving.</summary>
public interface IHouseTrim
{
    void PutOn(BuildingPolygon house, bool isNear);
    void TakeOff();
}
