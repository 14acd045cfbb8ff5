/*
 * Bakes an extra entity that points to a character's baked body and carries a tag for its kind, so
 * that a query for the tag can find the right template. The generic baker does all the work, and
 * the sealed pairs below only bind an authoring type to a tag.
 */
namespace Streethaul.Sim.Samples;

/// <summary>Bakes the template for one kind of armed character.</summary>
public abstract class NpcEntityTemplateAuthoring : SceneComponent
{
    /// <summary>Makes the character's body, with an <see cref="NpcPhysicsShapeAuthoring"/>. Each kind bakes a copy of its own.</summary>
    public Template? physicsShapeTemplate;
}

/// <summary>
/// Adds no data. Its type alone selects the baker, and so the tag.
/// </summary>
public sealed class PlayerNpcEntityTemplateAuthoring : NpcEntityTemplateAuthoring;

public sealed class PlayerMobNpcEntityTemplateAuthoring : NpcEntityTemplateAuthoring;

public sealed class PoliceNpcEntityTemplateAuthoring : NpcEntityTemplateAuthoring;

/// <summary>
/// TKind is the tag put beside NpcTemplateComponent. A new kind needs a tag, an authoring class and
/// a baker that joins them.
/// </summary>
abstract class NpcEntityTemplateBaker<T, TKind> : Baker<T> where T : NpcEntityTemplateAuthoring
{
    protected override void Bake(T authored)
    {
        // Without a template no entity is made, so a query for this kind finds nothing from this
        // component.
        if (authored.physicsShapeTemplate is not { } template)
            return;
        var entity = CreateAdditionalEntity();
        AddComponent(entity, new NpcTemplateComponent { TemplateEntity = Baking.BakeTemplate(template, authored.Object) });
        AddComponent<TKind>(entity);
        HybridEntityUtils.AddAuthoringComponents(Entities, entity);
        AddComponent<AnimatorRef>(entity);
    }
}

sealed class PlayerNpcEntityTemplateBaker : NpcEntityTemplateBaker<PlayerNpcEntityTemplateAuthoring, PlayerNpcTemplateTag>;

sealed class PlayerMobNpcEntityTemplateBaker : NpcEntityTemplateBaker<PlayerMobNpcEntityTemplateAuthoring, PlayerMobNpcTemplateTag>;

sealed class PoliceNpcEntityTemplateBaker : NpcEntityTemplateBaker<PoliceNpcEntityTemplateAuthoring, PoliceNpcTemplateTag>;
