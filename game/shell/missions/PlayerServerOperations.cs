namespace Streethaul.Shell;

/// <summary>Turns jobs that are only a kind and three tiles into playable ones, in the background.</summary>
public sealed class PlayerServerOperations(Player player)
{
    /// <summary>A call while it runs is remembered and served by one more run.</summary>
    public void Server_ValidateMissions(bool revalidateAll)
    {
        if (player.playerCacheData.missionValidationRunning) player.playerCacheData.missionValidationRerunPending = true;
    }
}
