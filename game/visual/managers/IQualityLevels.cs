namespace Streethaul.Visual;

/// <summary>Tells when the player has chosen another graphics quality. It is a service of the host.</summary>
public interface IQualityLevels
{
    event Action<int>? OnQualityLevelChanged;
}
