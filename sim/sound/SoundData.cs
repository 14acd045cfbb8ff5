namespace Streethaul.Sim.Sound;

/// <summary>One sound of the city.</summary>
public class SoundData : AssetRecord
{
    /// <summary>By which requests and settings name it.</summary>
    public int Id;
}
