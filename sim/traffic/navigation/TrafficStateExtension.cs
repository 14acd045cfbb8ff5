/*
 * Keeps the reasons for standing as bits in TrafficStateComponent, and switches TrafficIdleTag
 * only when the first reason comes or the last one goes. The public methods pass through the
 * private Add and Remove, which alter the bits, and then update the tag. The bits change at once
 * in every overload; with a command buffer, the tag follows only at playback. State has to be
 * passed by reference to the vehicle's own component, since a change to a copy would leave bits
 * and tag in disagreement.
 */
namespace Streethaul.Sim.Traffic;

/// <summary>
/// Adds and removes reasons for which a vehicle stands still. Each method returns whether it
/// changed anything, and keeps <see cref="TrafficIdleTag"/> enabled exactly while there is a reason.
/// The generic ones also add or remove the component that belongs to the reason.
/// </summary>
public static class TrafficStateExtension
{
    /// <summary>
    /// One common bit is enough: a state of 5 has the reasons 6, because they share the 4.
    /// </summary>
    public static bool HasIdleState(in this TrafficStateComponent state, TrafficIdleState reasons) =>
        (state.TrafficIdleState & reasons) != 0;

    /// <summary>Changes the tag at once. Can also be called from jobs.</summary>
    public static bool AddIdleState(ref this TrafficStateComponent state, EntityManager entities, Entity vehicle, TrafficIdleState reasons)
    {
        if (!Add(ref state, reasons, out var wasDriving))
            return false;
        // A vehicle that already stood has the tag, so a second reason changes only the bits. The
        // result is still true.
        if (wasDriving)
            entities.SetEnabled<TrafficIdleTag>(vehicle, true);
        return true;
    }

    /// <summary>
    /// True means that a reason went, not that the vehicle may drive: others can remain.
    /// </summary>
    public static bool RemoveIdleState(
        ref this TrafficStateComponent state,
        EntityManager entities,
        Entity vehicle,
        TrafficIdleState reasons)
    {
        if (!Remove(ref state, reasons))
            return false;
        // Read after the removal, so it tells whether any reason is left.
        if (!state.IsIdle)
            entities.SetEnabled<TrafficIdleTag>(vehicle, false);
        return true;
    }

    /// <summary>
    /// Can be called on every update with the current condition: while that stays the same, nothing
    /// is written and the result is false.
    /// </summary>
    public static bool SwitchIdleState(
        ref this TrafficStateComponent state,
        EntityManager entities,
        Entity vehicle,
        TrafficIdleState reasons,
        bool isActive) =>
        isActive ? state.AddIdleState(entities, vehicle, reasons) : state.RemoveIdleState(entities, vehicle, reasons);

    /// <summary>Changes the tag when the commands are played back.</summary>
    public static bool AddIdleState(
        ref this TrafficStateComponent state,
        EntityCommandBuffer commands,
        Entity vehicle,
        TrafficIdleState reasons)
    {
        // The bits are set before playback, so a repeated call in between finds the reason and
        // records no second command.
        if (!Add(ref state, reasons, out var wasDriving))
            return false;
        if (wasDriving)
            commands.SetEnabled<TrafficIdleTag>(vehicle, true);
        return true;
    }

    public static bool RemoveIdleState(
        ref this TrafficStateComponent state,
        EntityCommandBuffer commands,
        Entity vehicle,
        TrafficIdleState reasons)
    {
        if (!Remove(ref state, reasons))
            return false;
        // If a reason is added and removed before the same playback, both commands are recorded in
        // that order, and the tag ends up disabled.
        if (!state.IsIdle)
            commands.SetEnabled<TrafficIdleTag>(vehicle, false);
        return true;
    }

    public static bool SwitchIdleState(
        ref this TrafficStateComponent state,
        EntityCommandBuffer commands,
        Entity vehicle,
        TrafficIdleState reasons,
        bool isActive) =>
        isActive ? state.AddIdleState(commands, vehicle, reasons) : state.RemoveIdleState(commands, vehicle, reasons);

    /// <summary>For callers that don't have the state component at hand.</summary>
    public static bool AddIdleState(this EntityManager entities, Entity vehicle, TrafficIdleState reasons) =>
        entities.Write<TrafficStateComponent>(vehicle).AddIdleState(entities, vehicle, reasons);

    /// <summary>
    /// Write returns a reference, so the bits change in the vehicle's component itself.
    /// </summary>
    public static bool RemoveIdleState(this EntityManager entities, Entity vehicle, TrafficIdleState reasons) =>
        entities.Write<TrafficStateComponent>(vehicle).RemoveIdleState(entities, vehicle, reasons);

    public static bool SwitchIdleState(this EntityManager entities, Entity vehicle, TrafficIdleState reasons, bool isActive) =>
        entities.Write<TrafficStateComponent>(vehicle).SwitchIdleState(entities, vehicle, reasons, isActive);

    /// <summary>Changes the tag at once, and the component when the commands are played back.</summary>
    public static bool AddIdleState<T>(
        ref this TrafficStateComponent state,
        EntityManager entities,
        EntityCommandBuffer commands,
        Entity vehicle,
        TrafficIdleState reasons)
        where T : struct
    {
        if (!state.AddIdleState(entities, vehicle, reasons))
            return false;
        // Tied to the bit: if the reason was set before by a method without T, this line isn't
        // reached and the component is not added. Add and remove a reason with the same T.
        commands.Add<T>(vehicle);
        return true;
    }

    public static bool RemoveIdleState<T>(
        ref this TrafficStateComponent state,
        EntityManager entities,
        EntityCommandBuffer commands,
        Entity vehicle,
        TrafficIdleState reasons)
        where T : struct
    {
        if (!state.RemoveIdleState(entities, vehicle, reasons))
            return false;
        // Goes with its own reason, even if the vehicle keeps standing for another one and the tag
        // stays enabled.
        commands.Remove<T>(vehicle);
        return true;
    }

    /// <summary>
    /// Tag and component go into the same buffer, so neither changes before playback, unlike in the
    /// overload that takes an EntityManager.
    /// </summary>
    public static bool AddIdleState<T>(
        ref this TrafficStateComponent state,
        EntityCommandBuffer commands,
        Entity vehicle,
        TrafficIdleState reasons)
        where T : struct
    {
        if (!state.AddIdleState(commands, vehicle, reasons))
            return false;
        commands.Add<T>(vehicle);
        return true;
    }

    public static bool RemoveIdleState<T>(
        ref this TrafficStateComponent state,
        EntityCommandBuffer commands,
        Entity vehicle,
        TrafficIdleState reasons)
        where T : struct
    {
        if (!state.RemoveIdleState(commands, vehicle, reasons))
            return false;
        // Reached only if the reason was set, so a repeated call records no second removal.
        commands.Remove<T>(vehicle);
        return true;
    }

    /// <summary>If one of several reasons is set already, none is added.</summary>
    static bool Add(ref TrafficStateComponent state, TrafficIdleState reasons, out bool wasDriving)
    {
        // Has to be read before the new bits are set, because afterwards the vehicle is idle in
        // any case.
        wasDriving = !state.IsIdle;
        if (state.HasIdleState(reasons))
            return false;
        state.TrafficIdleState |= reasons;
        return true;
    }

    /// <summary>
    /// Clears all given reasons if at least one is set. From a state of 5, removing 3 leaves 4 and
    /// returns true, and the vehicle keeps standing.
    /// </summary>
    static bool Remove(ref TrafficStateComponent state, TrafficIdleState reasons)
    {
        if (!state.HasIdleState(reasons))
            return false;
        state.TrafficIdleState &= ~reasons;
        return true;
    }
}
