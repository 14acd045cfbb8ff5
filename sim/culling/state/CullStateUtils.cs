namespace Streethaul.Sim.Culling;

/// <summary>Whether one component of one entity is enabled.</summary>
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
    /// Moves one tag from the old state to the new one. All tags are on until the first state is known, so that one only switches off.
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

/// <summary>Gives an entity with the default set another state. Called from cull jobs, when the state differs.</summary>
public static class CullStateUtils
{
    public static void ChangeState(CullState newState, ref CullStateComponent cullComponent,
        EnabledFlag culledEvent, EnabledFlag inPermittedRange, EnabledFlag inViewOfCamera)
    {
        // Without a tag for the pre-init band, its first state would leave the entity without any.
        if (cullComponent.State != CullState.Uninitialized || newState != CullState.PreInitInCamera)
            SwitchTags(newState, cullComponent.State, culledEvent, inPermittedRange, inViewOfCamera);
        cullComponent.State = newState;
    }

    /// <summary>
    /// Settles an entity's state without waiting for the culling; main thread. Whoever creates a poolable entity starts it as
    /// close to the camera: with all its tags on it would count as culled, and go before it was ever looked at.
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

/// <summary>As <see cref="CullStateUtils"/>, for entities with the pre-init set.</summary>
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
