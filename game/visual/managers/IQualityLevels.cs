namespace Streethaul.Visual;

/// <summary>Whoever lets the player choose a graphics level, as a service of the host.</summary>
public interface IQualityLevels
{
    event Action<int>? OnQualityLevelChanged;
}
