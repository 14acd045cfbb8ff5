using System.Collections;
using System.Numerics;

namespace Streethaul.Visual;

/// <summary>Draws one leg of the job as a ribbon on the minimap, whose driven part is faded.</summary>
public sealed class MinimapRouteVisualization(bool blockVisualization, MyMeshPool meshPool, MyProceduralMeshObjectPool proceduralObjectPool)
    : Visualization(blockVisualization), IVisualizationFactory<SceneObject>
{
    /// <summary>Height in metres: above the streets and houses of the minimap, and below its camera.</summary>
    public const float Height = 15;

    const string routeObjectName = "route";

    /// <summary>Metres over which the faded look of the driven part changes into that of the rest.</summary>
    const float FadeLength = 50;
    static readonly PropertyId fadePropertyID = "_fade", uvLengthPropertyID = "_UVLength", fadeSoftnessPropertyID = "_fade_softness";

    readonly LineMeshBuffers lineMeshBuffers = new();
    readonly PropertyBlock propertyBlock = new();
    Vector3[] routePoints = [];

    ProceduralMeshObject? routeObject;

    // The minimap that shows the route. The ribbon doesn't need it, but a scene that adds something to the ribbon can read it here.
    public Camera? minimapCamera;
    public RectTransform? guidingUI;
    public Transform? uiMinimapCanvas;

    public int ObjectsPerFrame => 1;

    public void SetRouteData(Vector3[] points) => routePoints = Array.ConvertAll(points, p => p + new Vector3(0, Height, 0));

    /// <summary>Finishes in its first step. A route belongs to no tile, and replaces the one that was shown before.</summary>
    public IEnumerator Create(
        Tile? tile,
        string tileID,
        Transform parent,
        VisualizationConfiguration configuration,
        List<SceneObject> referenceList)
    {
        IsBusy = true;
        if (routePoints.Length > 0)
            Build(routeObject ??= GetRouteObject(parent), configuration);
        Finish();
        yield break;
    }

    ProceduralMeshObject GetRouteObject(Transform parent)
    {
        var shown = proceduralObjectPool.Get();
        shown.Show(meshPool.Get(), routeObjectName, parent, Vector3.Zero);
        shown.meshTransform.Object.Layer = Layers.Minimap;
        return shown;
    }

    void Build(ProceduralMeshObject shown, VisualizationConfiguration configuration)
    {
        configuration.ConfigureMinimapRoute(shown.meshRenderer);
        var settings = configuration.GetMinimapRouteMeshSettings(completed: false);
        if (!Meshing.LineMesh(routePoints, 0, routePoints.Length, settings, shown.mesh!, lineMeshBuffers, 0))
            shown.mesh!.Clear();
        var length = Helpers.CalculateDistance(routePoints);
        propertyBlock.SetFloat(uvLengthPropertyID, length * settings.uvPerUnit);
        propertyBlock.SetFloat(fadeSoftnessPropertyID, length > 0 ? Math.Min(FadeLength / length, 1) : 0);
        BuildRouteMinimapMesh(propertyBlock.GetFloat(fadePropertyID));
    }

    /// <summary>
    /// Sets the driven share of the route, from 0 to 1, without building the mesh again. It also holds for the next route.
    /// </summary>
    public void BuildRouteMinimapMesh(float completion)
    {
        propertyBlock.SetFloat(fadePropertyID, Math.Clamp(completion, 0, 1));
        if (routeObject is not null)
            routeObject.meshRenderer.Properties = propertyBlock;
    }

    public void SetMinimapCamera(Camera? camera) => minimapCamera = camera;
    public void SetGuidingUI(RectTransform? rect) => guidingUI = rect;
    public void SetUICanvasTransform(Transform? canvas) => uiMinimapCanvas = canvas;

    public void Toggle(bool toggle)
    {
        if (routeObject is not null)
            routeObject.meshRenderer.IsVisible = toggle;
    }

    public void Release(List<SceneObject> releasedObjectList, bool destroyImmediate) => Clear();

    public void Clear()
    {
        if (routeObject is not { mesh: { } mesh })
            return;
        proceduralObjectPool.Release(routeObject);
        meshPool.Release(mesh);
        routeObject = null;
    }
}
