namespace Streethaul.Sim.Roads;

/// <summary>Creates, names and finds the frames of a light post.</summary>
public static class TrafficLightConverterUtils
{
    public const string FramePatternName = "Frame_";

    public static string GetFrameName(int index) => FramePatternName + index;

    public static TrafficLightFrame CreateFrame(TrafficLightObject lightObject, int index) =>
        lightObject.Object.Scene.Create(GetFrameName(index), lightObject.Object)
            .Add<TrafficLightFrame>(frame => frame.trafficLightObject = lightObject);

    /// <summary>The first direct child whose name contains the text.</summary>
    public static Transform? GetChild(Transform parent, string text) => GetChilds(parent, text).FirstOrDefault();

    public static List<Transform> GetChilds(Transform parent, string text) =>
        [.. parent.Children.Where(child => child.Object.Name.Contains(text))];
}
