using System.Collections;
using System.Text.Json;
using Streethaul.Sim.Roads.Runtime;
using Streethaul.Splines;

namespace Streethaul.Sim.Samples.Demos.CustomRoads;

/// <summary>Builds roads from a file of centre lines, as soon as the city's road graph exists.</summary>
public class PackRoadDataLoader : SceneComponent
{
    static readonly Color lineColor = Color.Hex("#FFC646");

    public bool autoCreateMap = true;

    /// <summary>Whether the centre lines are shown together with the other debug lines.</summary>
    public bool showPaths = true;

    /// <summary>The text of the file.</summary>
    public string? packedData;

    public AllRoads? savedRoads;

    /// <summary>Whether the city's road graph exists.</summary>
    public bool GraphAvailable => RuntimeRoadManagerCustom.Instance is { Init: true };

    protected override void FirstFrame()
    {
        if (autoCreateMap)
            StartRoutine(CreateMapRoutine());
    }

    /// <summary>Reads the roads from the text. If the text has an error, the earlier roads are kept.</summary>
    public void Load()
    {
        if (packedData is null)
        {
            Log.Error("PackedData is null");
            return;
        }
        try
        {
            savedRoads = AllRoads.Parse(packedData);
        }
        catch (JsonException e)
        {
            Log.Error($"PackRoadDataLoader. The roads can't be read: {e.Message}");
        }
    }

    public void Unload() => savedRoads = null;

    public IEnumerator CreateMapRoutine()
    {
        while (!GraphAvailable)
            yield return null;
        CreateMap();
    }

    public void CreateMap()
    {
        if (savedRoads is { } roads)
            RuntimeRawSceneManager.Instance!.CreateRoads([.. roads.allRoads.Select(road => new RoadSceneUtils.RawPathData(road.Points))]);
    }

    protected override void EachFrame()
    {
        if (showPaths)
            savedRoads?.Draw(lineColor);
    }
}
