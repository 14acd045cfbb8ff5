namespace Streethaul.Sim.Traffic;

/// <summary>The wagons that trains can get when they are spawned. There is one list for each world.</summary>
public sealed class TrafficWagonTemplateAuthoring : SceneComponent
{
    /// <summary>Each template creates a vehicle with a <see cref="TrafficWagonAuthoring"/>.</summary>
    public List<Template?> wagonTemplates = [];
}

sealed class TrafficWagonTemplateAuthoringBaker : Baker<TrafficWagonTemplateAuthoring>
{
    protected override void Bake(TrafficWagonTemplateAuthoring authored)
    {
        var templates = AddBuffer<WagonTemplateElement>(CreateAdditionalEntity());
        foreach (var template in authored.wagonTemplates)
            if (template?.Author(authored.Object).Get<TrafficWagonAuthoring>() is { } wagon)
                templates.Add(new WagonTemplateElement
                {
                    ModelHash = NameHash.Of(wagon.WagonModel),
                    Template = Baking.BakeTemplate(wagon.Object)
                });
    }
}
