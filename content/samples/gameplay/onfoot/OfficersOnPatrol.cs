using Streethaul.Entities;
using Streethaul.Sim;
using Streethaul.Sim.Samples;

namespace Streethaul.Content.Samples;

/// <summary>Officers who walk to and fro, until somebody on the player's side shoots near them.</summary>
sealed class OfficersOnPatrol : SceneComponent
{
    // Metres.
    const float Hearing = 15, Sight = 40;

    readonly List<PatrollingOfficer> officers = [];
    Query gang = null!;

    public PlayerActorTracker Player { get; set; } = null!;

    /// <summary>One for each officer, who begins at its first post.</summary>
    public IReadOnlyList<Vector3[]> Rounds { get; set; } = [];

    protected override void FirstFrame() =>
        gang = DefaultWorldHolder.Of(Host).Entities.Query().All<PlayerMobTag, AliveTag, InputComponent, LocalToWorld>();

    protected override void EachFrame()
    {
        if (Player.Actor is null)
            return;
        if (officers.Count == 0)
            Begin();
        foreach (var officer in officers)
            if (officer.IsOnDuty)
                officer.Act(Fights(officer), Host.Time.Now);
    }

    void Begin()
    {
        var factory = Get<PoliceNpcFactory>()!;
        foreach (var posts in Rounds)
        {
            var officer = factory.Get(nameof(NpcId.PoliceMan), posts[0], Quaternion.Identity)!.Get<EnemyNpcBehaviourEntity>()!;
            officer.Initialize(posts[0], officers.Count);
            officer.WeaponHolder.InitializeWeapon(WeaponType.Revolver);
            officers.Add(new PatrollingOfficer(officer, posts));
        }
    }

    /// <summary>He hears a shot, and then goes on as long as he sees anybody to fight.</summary>
    bool Fights(PatrollingOfficer officer)
    {
        foreach (var chunk in gang)
        {
            var places = chunk.Read<LocalToWorld>();
            var inputs = chunk.Read<InputComponent>();
            foreach (var i in chunk)
            {
                var distance = Vector3.Distance(places[i].Position, officer.Place);
                if (officer.InCombat ? distance < Sight : distance < Hearing && !inputs[i].ShootDirection.IsZero())
                    return true;
            }
        }
        return false;
    }
}
