namespace Streethaul.Sim.Culling;

/// <summary>Which of the two sets of cull components an entity has.</summary>
public enum CullStateList : byte
{
    Default = 0,

    /// <summary>Adds <see cref="CullState.PreInitInCamera"/>, for entities that must be prepared before they are visible.</summary>
    PreInit = 1,
}

/// <summary>Marks entities whose first cull state is set during baking.</summary>
[BakingOnly]
public struct CullStateBakingTag;

/// <summary>Lists the components of cullable entities, and selects entities by their cull state.</summary>
public static class CullComponentsExtension
{
    public static ReadOnlySpan<ComponentType> CullComponentSet => new ComponentType[]
    {
        ComponentType.Of<CullStateBakingTag>(), ComponentType.Of<CullStateComponent>(),
        ComponentType.Of<InPermittedRangeTag>(), ComponentType.Of<InViewOfCameraTag>(), ComponentType.Of<CulledEventTag>(),
    };

    public static ReadOnlySpan<ComponentType> PreinitCullComponentSet => new ComponentType[]
    {
        ComponentType.Of<CullStateBakingTag>(), ComponentType.Of<CullStateComponent>(), ComponentType.Of<InPermittedRangeTag>(),
        ComponentType.Of<InViewOfCameraTag>(), ComponentType.Of<PreInitInCameraTag>(), ComponentType.Of<CulledEventTag>(),
    };

    public static ReadOnlySpan<ComponentType> GetComponentSet() => CullComponentSet;
    public static ReadOnlySpan<ComponentType> GetComponentSet(CullStateList cullStateList) =>
        cullStateList == CullStateList.PreInit ? PreinitCullComponentSet : CullComponentSet;

    /// <summary>
    /// Selects entities that aren't culled and are in this state. <see cref="CullState.InViewOfCamera"/> selects all
    /// that aren't culled, unless <paramref name="addViewOfCameraComponent"/> limits it to visible ones.
    /// </summary>
    public static Query InitStateQuery(this Query builder, CullState cullState, bool addViewOfCameraComponent = false)
    {
        builder.None<CulledEventTag>();
        return cullState switch
        {
            CullState.CloseToCamera => builder.All<InPermittedRangeTag>(),
            CullState.PreInitInCamera => builder.Any<PreInitInCameraTag, InPermittedRangeTag>(),
            CullState.InViewOfCamera when addViewOfCameraComponent => builder.All<InViewOfCameraTag>(),
            _ => builder,
        };
    }

    /// <summary>Whether <see cref="InitStateQuery"/> would select this entity by this state.</summary>
    public static bool IsInState(this EntityManager entities, Entity entity, CullState cullState) =>
        !entities.IsEnabled<CulledEventTag>(entity) && cullState switch
        {
            CullState.CloseToCamera => entities.IsEnabled<InPermittedRangeTag>(entity),
            CullState.PreInitInCamera => entities.IsEnabled<PreInitInCameraTag>(entity) || entities.IsEnabled<InPermittedRangeTag>(entity),
            _ => true,
        };

    /// <summary>Whether entities with this set of components can be selected by this state.</summary>
    public static bool IsAvailable(CullState cullState, CullStateList cullStateList) => cullState switch
    {
        CullState.Uninitialized or CullState.Culled => false,
        CullState.PreInitInCamera => cullStateList == CullStateList.PreInit,
        _ => true,
    };
}
