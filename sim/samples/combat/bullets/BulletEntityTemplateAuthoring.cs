namespace Streethaul.Sim.Samples;

/// <summary>The bullet templates of a scene, by type. Each template makes an object with a <see cref="BulletEntityAuthoring"/>.</summary>
public sealed class BulletEntityTemplateContainer : AssetRecord
{
    public sealed class BulletDataDictionary : AbstractSerializableDictionary<BulletType, Template>;

    public BulletDataDictionary BulletEntityDataDictionary { get; set; } = [];
}

/// <summary>Bakes a scene's bullet templates into entities, which <see cref="BulletEntityFactory"/> copies.</summary>
public sealed class BulletEntityTemplateAuthoring : SceneComponent
{
    public BulletEntityTemplateContainer? bulletEntityTemplateContainer;
}

sealed class BulletEntityTemplateBaker : Baker<BulletEntityTemplateAuthoring>
{
    protected override void Bake(BulletEntityTemplateAuthoring authored)
    {
        if (authored.bulletEntityTemplateContainer is not { } bullets)
            return;
        foreach (var (type, template) in bullets.BulletEntityDataDictionary)
            AddComponent(
                CreateAdditionalEntity(),
                new BulletEntityTemplate { TemplateEntity = Baking.BakeTemplate(template, authored.Object), BulletType = type });
    }
}
