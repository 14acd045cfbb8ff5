namespace Streethaul.Sim.Culling;

/// <summary>Reads and writes whether a component of one entity is enabled.</summary>
public readonly ref struct EnabledFlag(EnabledBits bits, int index)
{
    readonly EnabledBits bits = bits;

    public bool Value
    {
        get => bits[index];
        set
        {
            var written = bits;
            written[index] = value;
        }
    }

    /// <summary>
    /// Updates the tag of <paramref name="ownState"/> after a change of state. All tags are enabled until the first state is known, so the
    /// first change only disables tags.
    /// </summary>
    internal void Follow(CullState ownState, CullState oldState, CullState newState)
    {
        if (newState == CullState.Uninitialized && oldState == CullState.Uninitialized)
            return;
        if (ownState == newState)
        {
            if (oldState != CullState.Uninitialized)
                Value = true;
        }
        else if (ownState == oldState || oldState == CullState.Uninitialized)
            Value = false;
    }
}

/// <summary>Changes the cull state of entities with the default set of components. Cull jobs call it when the state differs.</summary>
public static class CullStateUtils
{
    public static void ChangeState(CullState newState, ref CullStateComponent cullComponent,
        EnabledFlag culledEvent, EnabledFlag inPermittedRange, EnabledFlag inViewOfCamera)
    {
        // The default set has no tag for PreInitInCamera. If that were the first state, all tags would be disabled.
        if (cullComponent.State != CullState.Uninitialized || newState != CullState.PreInitInCamera)
            SwitchTags(newState, cullComponent.State, culledEvent, inPermittedRange, inViewOfCamera);
        cullComponent.State = newState;
    }

    /// <summary>
    /// Sets an entity's state without waiting for the culling systems; main thread only. A new poolable entity must start as
    /// <see cref="CullState.CloseToCamera"/>: with all its tags enabled it would count as culled, and be removed at once.
    /// </summary>
    public static void SetState(EntityManager entities, Entity entity, CullState state)
    {
        entities.Write<CullStateComponent>(entity).State = state;
        entities.SetEnabled<CulledEventTag>(entity, state == CullState.Culled);
        entities.SetEnabled<InPermittedRangeTag>(entity, state == CullState.CloseToCamera);
        entities.SetEnabled<InViewOfCameraTag>(entity, state == CullState.InViewOfCamera);
        if (entities.Has<PreInitInCameraTag>(entity))
            entities.SetEnabled<PreInitInCameraTag>(entity, state == CullState.PreInitInCamera);
    }

    internal static void SwitchTags(
        CullState newState,
        CullState oldState,
        EnabledFlag culledEvent,
        EnabledFlag inPermittedRange,
        EnabledFlag inViewOfCamera)
    {
        culledEvent.Follow(CullState.Culled, oldState, newState);
        inPermittedRange.Follow(CullState.CloseToCamera, oldState, newState);
        inViewOfCamera.Follow(CullState.InViewOfCamera, oldState, newState);
    }
}

/// <summary>Like <see cref="CullStateUtils"/>, for entities with the pre-init set of components.</summary>
public static class CullStatePreinitUtils
{
    public static void ChangeState(CullState newState, ref CullStateComponent cullComponent,
        EnabledFlag culledEvent, EnabledFlag inPermittedRange, EnabledFlag preInitInCamera, EnabledFlag inViewOfCamera)
    {
        CullStateUtils.SwitchTags(newState, cullComponent.State, culledEvent, inPermittedRange, inViewOfCamera);
        preInitInCamera.Follow(CullState.PreInitInCamera, cullComponent.State, newState);
        cullComponent.State = newState;
    }
}
