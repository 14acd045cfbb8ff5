using Streethaul.Sim.Culling;

namespace Streethaul.Sim.Hybrid;

/// <summary>
/// A loose thing in the street, such as a traffic light, that can be knocked over and stands again when the player comes back.
/// </summary>
public sealed class PropsAuthoring : SceneComponent
{
    /// <summary>Lights and hydrants mend more than their place.</summary>
    public bool hasCustomPropReset;

    /// <summary>Stands the prop on what lies up to two metres below it or three above.</summary>
    public void SnapToSurface()
    {
        const float above = 3, reach = 5;
        var from = Transform.Position + new Vector3(0, above, 0);
        if (PhysicsWorld.Of(Host).Raycast(from, -Vector3.UnitY, reach, out RayHit hit, IsNotMine))
            Transform.Position = hit.Point;
    }

    bool IsNotMine(Collider collider)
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
        Entity entity = GetEntity();
        Entities.Add(entity, CullComponentsExtension.GetComponentSet());
        AddComponent(entity, new PropsBakingData
        {
            InitialPosition = prop.Transform.Position,
            InitialForward = prop.Transform.Forward,
            HasCustomPropReset = prop.hasCustomPropReset,
        });
    }
}

/// <summary>Gives props what the scene's settings ask for.</summary>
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
        bool canBreak = Entities.Singleton<CommonGeneralSettingsReference>().Config.PropsDamageSupport;
        bool isCulled = Entities.Singleton<GeneralCoreSettingsDataReference>().Config.CullPhysics;
        foreach (Entity prop in props.ToArray())
        {
            if (canBreak)
                AddDamage(prop, Entities.Read<PropsBakingData>(prop));
            if (!isCulled)
                continue;
            Entities.Add<CullPhysicsTag>(prop);
            // The props' own system brings back only those that can break.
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
