using Streethaul.Sim;
using Streethaul.Sim.Samples;

namespace Streethaul.Content.Samples;

/// <summary>Lets an officer walk from post to post, and rest at each. The gun is drawn only in a fight.</summary>
sealed class PatrollingOfficer
{
    // Seconds of rest at a post, and seconds after which an officer turns back from an obstacle such as a parked car.
    const float Rest = 3, Patience = 4;

    const float LeastStep = 0.5f; // metres; with less movement, the officer counts as held up

    readonly EnemyNpcBehaviourEntity npc;
    readonly Vector3[] posts;
    int last;
    bool isWalking;
    double restsUntil, movedAt;
    Vector3 movedTo;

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
        if (isWalking)
        {
            bool hasArrived = DefaultWorldHolder.Of(npc.Host).Entities.Has<NpcCustomReachComponent>(npc.RelatedEntity);
            if (!hasArrived && !IsHeldUp(now))
                return;
            if (!hasArrived)
                last = (last + posts.Length - 2) % posts.Length; // back to the post before
            Stop();
            restsUntil = now + Rest;
        }
        else if (now >= restsUntil)
        {
            last = (last + 1) % posts.Length;
            npc.SetCustomTarget(posts[last], Quaternion.Identity);
            isWalking = true;
            movedAt = now;
        }
    }

    bool IsHeldUp(double now)
    {
        if (Vector3.Distance(Place, movedTo) > LeastStep)
        {
            movedTo = Place;
            movedAt = now;
        }
        return now - movedAt > Patience;
    }

    void Stop()
    {
        if (isWalking)
            npc.ResetCustomTarget();
        isWalking = false;
    }
}
