using Streethaul.Entities;
using Streethaul.Sim;
using Streethaul.Sim.Samples;

namespace Streethaul.Content.Samples;

/// <summary>Officers who patrol until the player's squad shoots near them.</summary>
sealed class OfficersOnPatrol : SceneComponent
{
    const float HearingDistance = 15; // metres from which an officer hears a shot
    const float SightDistance = 40; // metres up to which a fighting officer sees enemies

    readonly List<PatrollingOfficer> officers = [];
    Query squad = null!;

    public PlayerActorTracker Player { get; set; } = null!;

    /// <summary>The posts of each officer's round. The officer starts at the first one.</summary>
    public IReadOnlyList<Vector3[]> Rounds { get; set; } = [];

    protected override void FirstFrame() =>
        squad = DefaultWorldHolder.Of(Host).Entities.Query().All<PlayerMobTag, AliveTag, InputComponent, LocalToWorld>();

    protected override void EachFrame()
    {
        if (Player.Actor is null)
            return;
        if (officers.Count == 0)
            Begin();
        foreach (var officer in officers)
            if (officer.IsOnDuty)
                officer.Act(ShouldFight(officer), Host.Time.Now);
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

    /// <summary>An officer starts to fight on hearing a shot, and goes on while there is an enemy in sight.</summary>
    bool ShouldFight(PatrollingOfficer officer)
    {
        foreach (var chunk in squad)
        {
            var places = chunk.Read<LocalToWorld>();
            var inputs = chunk.Read<InputComponent>();
            foreach (var i in chunk)
            {
                var distance = Vector3.Distance(places[i].Position, officer.Place);
                if (officer.InCombat ? distance < SightDistance : distance < HearingDistance && !inputs[i].ShootDirection.IsZero())
                    return true;
            }
        }
        return false;
    }
}
