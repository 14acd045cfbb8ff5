/*
 * Adds a view to a scene object and stores the road piece and a position in it. Two of the GetView
 * overloads only work out the parent or the position and then call the third. Each call adds
 * another view, even if the object already has one.
 */
namespace Streethaul.Sim.Roads.Runtime;

/// <summary>Attaches a road piece to a scene object.</summary>
public class RuntimeSegmentCustomView : SceneComponent
{
    public Vector3 Position;
    public RuntimeSegmentCustom? RuntimeSegmentCustom;

    public static RuntimeSegmentCustomView GetView(RuntimeSegmentCustom data, SceneObject parent) =>
        GetView(data, parent, parent.Transform.Position);

    /// <summary>
    /// The position is only stored in the view; the parent isn't moved to it.
    /// </summary>
    public static RuntimeSegmentCustomView GetView(RuntimeSegmentCustom data, SceneObject parent, Vector3 position)
    {
        var view = parent.Add<RuntimeSegmentCustomView>();
        view.RuntimeSegmentCustom = data;
        view.Position = position;
        return view;
    }

    /// <summary>
    /// Creates the parent itself and moves it first, so that the object stands at the position that
    /// the view stores.
    /// </summary>
    public static RuntimeSegmentCustomView GetView(Scene scene, RuntimeSegmentCustom data, Vector3 position, string name)
    {
        var parent = scene.Create(name);
        parent.Transform.Position = position;
        return GetView(data, parent, position);
    }
}
