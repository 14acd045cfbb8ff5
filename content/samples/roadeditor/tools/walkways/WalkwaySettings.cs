/*
 * Gives the creator of walkways its configurations, ground layer and usual width, then fills the
 * table of labels from which nodes are described. The configurations have to exist first, because
 * the labels go into one of them.
 */
using Streethaul.Sim.Roads;

namespace Streethaul.Content.Samples;

/// <summary>The first settings of the walkways tool.</summary>
static class WalkwaySettings
{
    public static void SetUp(PedestrianNodeCreator walkways)
    {
        walkways.pedestrianNodeCreatorConfig = new();
        walkways.pedestrianNodeDataViewerConfig = new();
        walkways.surfaceMask = Layers.Mask(Layers.Ground);
        walkways.maxPathWidth = TownPieces.WalkwayWidth;
        // Has to follow the line above, because it saves the width that is set there.
        walkways.SaveGlobalRoutesWidth();
        AddLabels(walkways.pedestrianNodeDataViewerConfig.VariableDataDict);
    }

    static void AddLabels(VariableDataDictionary labels)
    {
        // The property's own name is the key, so renaming the property in code keeps the two
        // together.
        Add(nameof(PedestrianNode.PedestrianNodeType), "Kind", "", VariableType.Enum);
        Add(nameof(PedestrianNode.MaxPathWidth), "Width", "W", VariableType.Float);
        Add(nameof(PedestrianNode.Capacity), "Room for", "R", VariableType.Integer);
        Add(nameof(PedestrianNode.PriorityWeight), "Weight", "P", VariableType.Float);
        Add(nameof(PedestrianNode.ChanceToSpawn), "People appear", "C", VariableType.Float);

        void Add(string name, string full, string brief, VariableType type) => labels[name] = new()
        {
            SerializedParamName = name,
            ViewParamName = full,
            ViewParamShortName = brief,
            VariableType = type,
        };
    }
}
