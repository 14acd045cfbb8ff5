using Streethaul.Sim.Culling;

namespace Streethaul.Sim.Hybrid;

/// <summary>
/// A movable street object, such as a traffic light, that can be knocked over and is put back while it is out of view.
/// </summary>
public sealed class PropsAuthoring : SceneComponent
{
    /// <summary>Whether the prop has more to restore than its position, as traffic lights and hydrants do.</summary>
    public bool hasCustomPropReset;

    /// <summary>Moves the prop onto the first surface between three metres above and two metres below it.</summary>
    public void SnapToSurface()
    {
        const float above = 3, reach = 5;
        var from = Transform.Position + new Vector3(0, above, 0);
        if (PhysicsWorld.Of(Host).Raycast(from, -Vector3.UnitY, reach, out var hit, IsOtherObject))
            Transform.Position = hit.Point;
    }

    bool IsOtherObject(Collider collider)
    {
        for (var at = collider.Transform; at is not null; at = at.Parent)
            if (at == Transform)
                return false;
        return true;
    }
}

sealed class PropsAuthoringBaker : Baker<PropsAuthoring>
{
    protected override void Bake(PropsAuthoring prop)
    {
        var entity = GetEntity();
        Entities.Add(entity, CullComponentsExtension.GetComponentSet());
        AddComponent(entity, new PropsBakingData
        {
            InitialPosition = prop.Transform.Position,
            InitialForward = prop.Transform.Forward,
            HasCustomPropReset = prop.hasCustomPropReset,
        });
    }
}

/// <summary>Adds damage and culling components to props, as the scene's settings say.</summary>
public sealed class PropsBakingSystem : BakingSystem
{
    Query props = null!;

    protected override void OnCreate()
    {
        props = Entities.Query().All<PropsBakingData>();
        RunsOnlyWith(props);
        RunsOnlyWith<GeneralCoreSettingsDataReference>();
        RunsOnlyWith<CommonGeneralSettingsReference>();
    }

    protected override void OnUpdate()
    {
        var canBreak = Entities.Singleton<CommonGeneralSettingsReference>().Config.PropsDamageSupport;
        var isCulled = Entities.Singleton<GeneralCoreSettingsDataReference>().Config.CullPhysics;
        foreach (var prop in props.ToArray())
        {
            if (canBreak)
                AddDamage(prop, Entities.Read<PropsBakingData>(prop));
            if (!isCulled)
                continue;
            Entities.Add<CullPhysicsTag>(prop);
            // The tag leaves it to RevertCulledPropsPhysicsSystem to restore the physics, and that handles only breakable props.
            if (canBreak)
                Entities.Add<CustomCullPhysicsTag>(prop);
        }
    }

    void AddDamage(Entity prop, PropsBakingData placed)
    {
        Entities.Add(prop, new PropsComponent { InitialPosition = placed.InitialPosition, InitialForward = placed.InitialForward });
        Entities.AddDisabled<PropsDamagedTag>(prop);
        Entities.AddDisabled<PropsProcessDamageTag>(prop);
        Entities.AddDisabled<PropsResetTag>(prop);
        if (placed.HasCustomPropReset)
            Entities.Add<PropsCustomResetTag>(prop);
    }
}
