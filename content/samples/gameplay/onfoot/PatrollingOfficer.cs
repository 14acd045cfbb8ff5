using Streethaul.Sim;
using Streethaul.Sim.Samples;

namespace Streethaul.Content.Samples;

/// <summary>Lets an officer walk from post to post, and rest at each. The gun is drawn only in a fight.</summary>
sealed class PatrollingOfficer
{
    const float RestSeconds = 3; // at a post
    const float SecondsUntilReturn = 4; // after these, an officer turns back from an obstacle such as a parked car
    const float LeastStep = 0.5f; // metres; with less movement, the officer counts as held up

    readonly EnemyNpcBehaviourEntity npc;
    readonly Vector3[] posts;
    int lastPost;
    bool isWalking;
    double restsUntil, lastMoveTime;
    Vector3 lastPlace;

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
            restsUntil = now + RestSeconds;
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
            var hasArrived = DefaultWorldHolder.Of(npc.Host).Entities.Has<NpcCustomReachComponent>(npc.RelatedEntity);
            NoteMovement(now);
            var isHeldUp = now - lastMoveTime > SecondsUntilReturn;
            if (!hasArrived && !isHeldUp)
                return;
            if (!hasArrived)
                lastPost = (lastPost + posts.Length - 2) % posts.Length; // the next walk adds 1, and so leads back to the previous post
            Stop();
            restsUntil = now + RestSeconds;
        }
        else if (now >= restsUntil)
        {
            lastPost = (lastPost + 1) % posts.Length;
            npc.SetCustomTarget(posts[lastPost], Quaternion.Identity);
            isWalking = true;
            lastMoveTime = now;
        }
    }

    void NoteMovement(double now)
    {
        if (Vector3.Distance(Place, lastPlace) <= LeastStep)
            return;
        lastPlace = Place;
        lastMoveTime = now;
    }

    void Stop()
    {
        if (isWalking)
            npc.ResetCustomTarget();
        isWalking = false;
    }
}
