using Streethaul.Sim.Roads;

namespace Streethaul.Content.Samples;

/// <summary>The buttons for the groups of a crossroad's lights and for their cycles.</summary>
sealed class LightGroupButtons(RoadEditor editor, LightSelection selected)
{
    const float SecondsOfNewStep = 5;

    /// <summary>The two that every crossroad has.</summary>
    const int Usual = 2;

    TrafficLightCrossroad Crossroad => selected.Crossroad!;

    public IReadOnlyList<ToolButton> Buttons =>
    [
        .. selected.Groups.Select((group, i) => new ToolButton($"Group {i + 1}", () => Press(group), IsOn: () => selected.Group == group)),
        new("New group", Add),
        new("Remove group", Remove, CanPress: () => selected.Group is { RelatedLightIndex: >= Usual }),
        new("Add a step", AddStep, BeginsGroup: true),
        new("Half a cycle later", LetFollow),
        new("Usual cycles", UseUsual, CanPress: () => Crossroad.CustomSettings),
    ];

    /// <summary>Puts the selected nodes under the group. Without any it shows the group.</summary>
    void Press(TrafficLightHandler group)
    {
        if (selected.Nodes is [])
        {
            selected.Choose(group);
            return;
        }
        foreach (var node in selected.Nodes)
            Crossroad.AddLight(node, group.RelatedLightIndex);
        ShowChange();
    }

    void Add()
    {
        if (Crossroad.AddPhase() is not { } added)
            return;
        Press(added);
        ShowChange();
        editor.Say("The new group has green when all others wait. People cross the road then.");
    }

    public void Remove()
    {
        if (selected.Group is not { RelatedLightIndex: >= Usual } group)
            return;
        Crossroad.RemovePhase(group);
        ShowChange();
    }

    void AddStep()
    {
        Crossroad.UseOwnCycles();
        selected.Group!.lightStates.Add(new(LightState.Red, SecondsOfNewStep));
        editor.Change();
    }

    /// <summary>The group does what the first of the others does, half a cycle later.</summary>
    void LetFollow()
    {
        Crossroad.UseOwnCycles();
        var group = selected.Group!;
        var first = selected.Groups.First(other => other != group);
        Crossroad.LoopTime(group.RelatedLightIndex, first.RelatedLightIndex);
        editor.Change();
    }

    void UseUsual()
    {
        foreach (var group in selected.Groups.Skip(Usual))
            Crossroad.RemovePhase(group);
        Crossroad.CustomSettings = false;
        ShowChange();
    }

    void ShowChange()
    {
        LightsPart.PutUpLights(selected.Piece!);
        editor.Change();
    }
}
