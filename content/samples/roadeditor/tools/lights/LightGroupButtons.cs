using Streethaul.Sim.Roads;

namespace Streethaul.Content.Samples;

/// <summary>The buttons for the groups of a junction's lights and for their cycles.</summary>
sealed class LightGroupButtons(RoadEditor editor, LightSelection selected)
{
    const float SecondsOfNewStep = 5;

    /// <summary>Number of groups that every junction has.</summary>
    const int UsualGroups = 2;

    TrafficLightCrossroad Crossroad => selected.Crossroad!;

    public IReadOnlyList<ToolButton> Buttons =>
    [
        .. selected.Groups.Select((group, i) => new ToolButton($"Group {i + 1}", () => Press(group), IsOn: () => selected.Group == group)),
        new("New group", Add),
        new("Remove group", Remove, CanPress: () => selected.Group is { RelatedLightIndex: >= UsualGroups }),
        new("Add a step", AddStep, BeginsGroup: true),
        new("Half a cycle later", CopyOtherCycle),
        new("Usual cycles", RestoreUsualCycles, CanPress: () => Crossroad.CustomSettings),
    ];

    /// <summary>Adds the selected nodes to the group. If none are selected, the group itself is selected.</summary>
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
        if (group == PedestrianGroup)
            editor.Say("People cross all roads in the green of this group.");
    }

    /// <summary>The group for pedestrians: the last one, if there are more than the usual groups. Null otherwise.</summary>
    TrafficLightHandler? PedestrianGroup => selected.Groups is { Length: > UsualGroups } groups ? groups[^1] : null;

    /// <summary>Adds a group for pedestrians, during whose green all cars wait. If nodes are selected, they get a new group, too.</summary>
    void Add()
    {
        if (selected.Nodes is not [] && (PedestrianGroup is { TrafficNodes.Count: 0 } free ? free : Crossroad.AddPhase()) is { } own)
            Press(own);
        if (Crossroad.AddPhase() is not { } added)
            return;
        if (selected.Nodes is [])
            selected.Choose(added);
        ShowChange();
        editor.Say("People cross the roads in the green of the last group, when all cars wait.");
    }

    public void Remove()
    {
        if (selected.Group is not { RelatedLightIndex: >= UsualGroups } group)
            return;
        Crossroad.RemovePhase(group);
        ShowChange();
    }

    void AddStep()
    {
        Crossroad.UseOwnCycles();
        selected.Group!.lightStates.Add(new(LightState.Red, SecondsOfNewStep));
        editor.MarkChanged<LightsPart>();
    }

    /// <summary>Gives the group the cycle of the first other group, shifted by half its length.</summary>
    void CopyOtherCycle()
    {
        Crossroad.UseOwnCycles();
        var group = selected.Group!;
        var first = selected.Groups.First(other => other != group);
        Crossroad.LoopTime(group.RelatedLightIndex, first.RelatedLightIndex);
        editor.MarkChanged<LightsPart>();
        editor.Say(GreenTogether.Describe(selected.Groups) ?? "");
    }

    void RestoreUsualCycles()
    {
        foreach (var group in selected.Groups.Skip(UsualGroups))
            Crossroad.RemovePhase(group);
        Crossroad.CustomSettings = false;
        ShowChange();
    }

    void ShowChange()
    {
        LightsPart.AddLightPosts(selected.Piece!);
        editor.MarkChanged<LightsPart>();
    }
}
