using Streethaul.Sim.Culling;

namespace Streethaul.Sim.Roads.Runtime;

/// <summary>Creates a traffic node for each lane at the ends of runtime roads.</summary>
abstract class RoadLanes<TEnd>(EntityManager entities, RoadJoints<TEnd> joints) where TEnd : class, IRoadEnd
{
    readonly ComponentType[] nodeTypes =
    [
        ComponentType.Of<TrafficNodeComponent>(),
        ComponentType.Of<TrafficNodeAvailableComponent>(),
        ComponentType.Of<TrafficNodeSettingsComponent>(),
        ComponentType.Of<TrafficNodeCapacityComponent>(),
        ComponentType.Of<TrafficNodeAvailableTag>(),
        ComponentType.Of<LocalToWorld>(),
        ComponentType.Of<LocalTransform>(),
        ComponentType.Of<DynamicBuffer<PathConnectionElement>>(),
        .. CullComponentsExtension.GetComponentSet(),
    ];
    readonly UsedBuffers<PathConnectionElement> usedBuffers = new(entities);

    /// <param name="partner">The end of another piece at the same place, if there is one.</param>
    public void Add(TEnd end, TEnd? partner)
    {
        var joint = joints.Join(end, partner);
        AddLanes(joint, end, isExternal: false);
        AddLanes(joint, end, isExternal: true);
        UpdateLanes(joint, end);
    }

    public void Remove(TEnd end)
    {
        if (end.CrosswalkIndex == -1)
            return;
        var joint = joints[end];
        var partner = joint.PartnerOf(end);
        RemoveLanes(joint, end, isExternal: false);
        RemoveLanes(joint, end, isExternal: true);
        joint.Remove(end);
        if (partner is null)
            joints.Release(joint);
        else
            UpdateLanes(joint, partner);
    }

    public RoadLane? Find(TEnd? end, int lane, bool isExternal) =>
        end is { CrosswalkIndex: not -1 } ? joints[end].Lane(end, lane, isExternal) : null;

    /// <summary>The other end at the same joint, or null.</summary>
    protected TEnd? PartnerOf(TEnd end) => joints[end].PartnerOf(end);

    /// <summary>Position of the lane at this end, and its direction.</summary>
    protected abstract LocalTransform GetPlace(TEnd end, int lane, bool isExternal);

    /// <summary>Updates the lane's components. It belongs to one end, or to both if two pieces share it.</summary>
    /// <param name="into">The end at which the lane enters a piece.</param>
    /// <param name="outOf">The end at which the lane leaves a piece.</param>
    /// <param name="index">The lane's index at <paramref name="into"/>, or else at <paramref name="outOf"/>.</param>
    protected abstract void UpdateComponents(Entity lane, TEnd? into, TEnd? outOf, int index);

    /// <summary>Called when <see cref="RoadLane.IsUnmatched"/> has changed.</summary>
    protected virtual void MatchChanged(RoadLane lane) { }

    /// <summary>Adds the lanes of an end. Those that the other piece already has here are shared, and the rest is created.</summary>
    void AddLanes(RoadJoint<TEnd> joint, TEnd end, bool isExternal)
    {
        var lanes = joint.LanesOf(end, isExternal);
        var partner = joint.PartnerOf(end);
        var shift = partner is null ? 0 : ShiftTo(partner, end, isExternal);
        for (var lane = 0; lane < end.GetLaneCount(isExternal); lane++)
            lanes.Add((partner is null ? null : joint.Lane(partner, lane + shift, !isExternal))
                ?? new RoadLane { Node = Create(end, lane, isExternal) });
    }

    /// <summary>
    /// By how much a lane's index at the partner is higher than at this end. Where a one-way road meets a two-way road with fewer lanes,
    /// the leftmost lanes of the one-way road don't continue.
    /// </summary>
    static int ShiftTo(TEnd partner, TEnd end, bool isExternal)
    {
        var surplus = partner.GetLaneCount(!isExternal) - end.GetLaneCount(isExternal);
        if (partner.IsOneWay == end.IsOneWay)
            return 0;
        return partner.IsOneWay ? Math.Max(surplus, 0) : Math.Min(surplus, 0);
    }

    void RemoveLanes(RoadJoint<TEnd> joint, TEnd end, bool isExternal)
    {
        var lanes = joint.LanesOf(end, isExternal);
        foreach (var lane in lanes)
            if (!joint.IsShared(lane))
            {
                usedBuffers.TakeFrom(lane.Node);
                entities.Destroy(lane.Node);
            }
        lanes.Clear();
    }

    void UpdateLanes(RoadJoint<TEnd> joint, TEnd end)
    {
        var partner = joint.PartnerOf(end);
        UpdateLanesOf(joint, end, partner);
        if (partner is not null)
            UpdateLanesOf(joint, partner, end);
    }

    void UpdateLanesOf(RoadJoint<TEnd> joint, TEnd end, TEnd? partner)
    {
        var own = joint.LanesOf(end, isExternal: false);
        for (var i = 0; i < own.Count; i++)
            UpdateLane(joint, own[i], into: end, outOf: joint.IsShared(own[i]) ? partner : null, i);
        var external = joint.LanesOf(end, isExternal: true);
        for (var i = 0; i < external.Count; i++)
            if (!joint.IsShared(external[i]))
                UpdateLane(joint, external[i], into: null, outOf: end, i);
    }

    void UpdateLane(RoadJoint<TEnd> joint, RoadLane lane, TEnd? into, TEnd? outOf, int index)
    {
        UpdateComponents(lane.Node, into, outOf, index);
        var isUnmatched = joint.IsFull && !joint.IsShared(lane);
        if (lane.IsUnmatched == isUnmatched)
            return;
        lane.IsUnmatched = isUnmatched;
        MatchChanged(lane);
    }

    Entity Create(TEnd end, int lane, bool isExternal)
    {
        var entity = entities.Create(nodeTypes);
        usedBuffers.GiveTo(entity);
        var transform = GetPlace(end, lane, isExternal);
        entities.Write<LocalTransform>(entity) = transform;
        entities.Write<LocalToWorld>(entity).Value = transform.ToMatrix();
        entities.Write<TrafficNodeCapacityComponent>(entity).Capacity = -1;
        return entity;
    }
}
