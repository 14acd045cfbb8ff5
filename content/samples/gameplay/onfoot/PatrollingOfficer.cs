using Streethaul.Sim;
using Streethaul.Sim.Samples;

namespace Streethaul.Content.Samples;

/// <summary>Goes from post to post and rests at each. His gun is out only in a fight.</summary>
sealed class PatrollingOfficer
{
    const float Rest = 3; // seconds

    readonly EnemyNpcBehaviourEntity npc;
    readonly Vector3[] posts;
    int last;
    bool isOnHisWay;
    double restsUntil;

    public PatrollingOfficer(EnemyNpcBehaviourEntity npc, Vector3[] posts)
    {
        this.npc = npc;
        this.posts = posts;
        CalmDown();
    }

    public bool IsOnDuty => npc.HasEntity && npc.IsAlive;
    public bool InCombat => npc.InCombat;
    public Vector3 Place => npc.Transform.Position;

    public void Act(bool fights, double now)
    {
        if (fights != InCombat)
        {
            if (fights)
                Fight();
            else
                CalmDown();
            restsUntil = now + Rest;
        }
        if (!fights)
            Walk(now);
    }

    void Fight()
    {
        Stop();
        npc.ShouldMoving = false;
        npc.InCombat = true;
    }

    void CalmDown()
    {
        npc.InCombat = false;
        npc.ShouldMoving = true;
    }

    void Walk(double now)
    {
        if (isOnHisWay)
        {
            if (!DefaultWorldHolder.Of(npc.Host).Entities.Has<NpcCustomReachComponent>(npc.RelatedEntity))
                return;
            Stop();
            restsUntil = now + Rest;
        }
        else if (now >= restsUntil)
        {
            last = (last + 1) % posts.Length;
            npc.SetCustomTarget(posts[last], Quaternion.Identity);
            isOnHisWay = true;
        }
    }

    void Stop()
    {
        if (isOnHisWay)
            npc.ResetCustomTarget();
        isOnHisWay = false;
    }
}
