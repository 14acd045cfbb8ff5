/*
 * Turns a shot into a bullet entity. Once the bootstrap reports that entities are loaded,
 * Initialize sorts the baked templates by type; SpawnBullet then copies the matching one and
 * overwrites its pose and side.
 */
namespace Streethaul.Sim.Samples;

/// <summary>Fires bullets that are entities. They fly horizontally, even if the weapon points up or down.</summary>
public sealed class BulletEntityFactory : SceneComponent, IBulletFactory
{
    readonly Dictionary<BulletType, Entity> bulletTemplates = [];
    EntityManager entities = null!;

    protected override void Wake() => SceneBootstrapBase.OnEntityLoaded += Initialize;
    protected override void Removed() => SceneBootstrapBase.OnEntityLoaded -= Initialize;

    public void Initialize()
    {
        entities = DefaultWorldHolder.Of(Host).Entities;
        foreach (var entry in entities.Query().All<BulletEntityTemplate>().ToArray())
        {
            var template = entities.Read<BulletEntityTemplate>(entry);
            bulletTemplates[template.BulletType] = template.TemplateEntity;
        }
    }

    public void SpawnBullet(SceneObject owner, Vector3 heading, Vector3 spawnPosition, int bulletType, float damageMultiplier)
    {
        // Until Initialize has run, the dictionary is empty, so a shot ends here before the unset
        // entity manager is used.
        if (!bulletTemplates.TryGetValue((BulletType)bulletType, out var template))
            return;
        var bullet = entities.Instantiate(template);
        var rotation = MathUtilMethods.LookRotationSafe(heading.Flat());
        entities.Write<LocalTransform>(bullet) = LocalTransform.At(spawnPosition, rotation);
        entities.Write<PoseBefore>(bullet) = new PoseBefore { Position = spawnPosition, Rotation = rotation };
        // An owner without a side shoots as All, which BulletHitSystemBase.CanHit lets hurt
        // everybody.
        entities.Write<BulletComponent>(bullet).FactionType = owner.Get<IFactionProvider>()?.FactionType ?? FactionType.All;
    }
}
