namespace Streethaul.Sim.Pedestrians;

/// <summary>The templates of a city's people, by the kind of body or rig that they are for.</summary>
public sealed class PedestrianTemplateEntityData : AssetRecord
{
    public const string Morvath = "Morvath", Zelkin = "Zelkin";

    public sealed class TemplateList
    {
        /// <summary>Each makes an object with a <see cref="PedestrianAuthoring"/>.</summary>
        public List<Template?> List = [];
    }

    public SerializableDictionary<string, TemplateList> pedestrianEntityTemplateData = new();
}
