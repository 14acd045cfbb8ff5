namespace Streethaul.Sim.Culling;

/// <summary>Which of the two component sets an entity has.</summary>
public enum CullStateList : byte
{
    Default = 0,

    /// <summary>With a band of its own between visible and in range, for what takes time to prepare.</summary>
    PreInit = 1,
}

/// <summary>Lets baking find the entities whose first state it has to write.</summary>
[BakingOnly]
public struct CullStateBakingTag;

/// <summary>What makes an entity cullable, and how to choose entities by their cull state.</summary>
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
    /// Chooses entities that aren't culled and are in the required state. Close to the camera means out of sight. In
    /// view means everything that isn't culled, unless the last argument asks for visible entities only.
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

    /// <summary>Whether entities with this set can be asked to be in the state.</summary>
    public static bool IsAvailable(CullState cullState, CullStateList cullStateList) => cullState switch
    {
        CullState.Uninitialized or CullState.Culled => false,
        CullState.PreInitInCamera => cullStateList == CullStateList.PreInit,
        _ => true,
    };
}
