using Streethaul.Sim.Roads;

namespace Streethaul.Content.Samples;

/// <summary>Returns the settings of lights: the steps of a cycle, the times of an arrow, and the positions of the posts.</summary>
static class LightSettings
{
    public static IReadOnlyList<ToolSettings> Of(LightSelection selected, RoadEditor editor)
    {
        if (selected.Piece is not { } piece)
            return [];
        if (selected.Path is { } path)
        {
            return piece.trafficLightCrossroad!.GetCustomLightSettings(path) is { } arrow
                ? [new("Arrow light", arrow, editor.MarkChanged<LightsPart>)]
                : [];
        }
        return [.. StepsOf(selected, editor), PostsOf(piece, selected.Nodes, editor)];
    }

    static IEnumerable<ToolSettings> StepsOf(LightSelection selected, RoadEditor editor)
    {
        if (selected.Group is not { LightStates: { } cycle } group)
            yield break;
        var number = Array.IndexOf(selected.Groups, group) + 1;
        for (var i = 0; i < cycle.Count; i++)
        {
            var index = i;
            var step = new CycleStep { Light = (CycleStep.Shown)cycle[i].LightState, Seconds = cycle[i].Duration };
            yield return new($"Group {number}: step {i + 1}", step, () =>
            {
                Change(group, index, step);
                editor.MarkChanged<LightsPart>();
                editor.Say(GreenTogether.Describe(selected.Groups) ?? "");
            });
        }
    }

    /// <summary>A step with a length of 0 is removed, unless it is the only one.</summary>
    static void Change(TrafficLightHandler group, int index, CycleStep step)
    {
        group.TrafficLightCrossroad!.UseOwnCycles();
        if (step.Seconds > 0)
            group.lightStates[index] = new((LightState)step.Light, step.Seconds);
        else if (group.lightStates.Count > 1)
            group.lightStates.RemoveAt(index);
    }

    static ToolSettings PostsOf(RoadSegmentCreator piece, TrafficNode[] nodes, RoadEditor editor)
    {
        return nodes is [var node]
            ? new("Its posts", piece.GetLightData(piece.GetNodeIndex(node)), Apply)
            : new("All posts", piece.Lights, Apply);

        void Apply()
        {
            LightsPart.AddLightPosts(piece);
            LightsPart.MatchPosts(piece);
            editor.MarkChanged<LightsPart>();
        }
    }

    sealed class CycleStep
    {
        public enum Shown
        {
            RedYellow = LightState.RedYellow,
            Green = LightState.Green,
            Yellow = LightState.Yellow,
            Red = LightState.Red,
        }

        public Shown Light;
        public float Seconds;
    }
}
