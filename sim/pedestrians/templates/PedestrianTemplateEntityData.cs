namespace Streethaul.Sim.Pedestrians;

/// <summary>The pedestrian templates for each type of body or rig.</summary>
public sealed class PedestrianTemplateEntityData : AssetRecord
{
    public const string Morvath = "Morvath", Zelkin = "Zelkin";

    public sealed class TemplateList
    {
        /// <summary>Each template creates an object with a <see cref="PedestrianAuthoring"/>.</summary>
        public List<Template?> List = [];
    }

    public SerializableDictionary<string, TemplateList> pedestrianEntityTemplateData = new();
}
