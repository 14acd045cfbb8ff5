/*
 * Copies the player's world pose to every tracker, without an offset. The pose is read once per
 * update, before the loop over the chunks.
 */
namespace Streethaul.Sim;

/// <summary>Moves its trackers to the player, while there is exactly one player.</summary>
[RunsIn<MainThreadInitGroup>]
public sealed class PlayerTrackerSystem : EntitySystem
{
    Query players = null!, trackers = null!;

    protected override void OnCreate()
    {
        players = Entities.Query().All<PlayerTag, LocalToWorld>();
        trackers = Entities.Query().All<PlayerTrackerTag, LocalTransform>();
        RunsOnlyWith(players);
    }

    protected override void OnUpdate()
    {
        // RunsOnlyWith covers the case of no player, and this check also covers several. With two
        // players, the trackers keep their last pose.
        if (players.Count != 1)
            return;
        var player = Entities.Read<LocalToWorld>(players.Single());
        foreach (var chunk in trackers)
        {
            var transforms = chunk.Write<LocalTransform>();
            foreach (var i in chunk)
            {
                transforms[i].Position = player.Position;
                transforms[i].Rotation = player.Rotation;
            }
        }
    }
}
