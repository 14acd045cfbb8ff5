using System.Numerics;

namespace Streethaul.Engine;

/// <summary>
/// The area of a scene in which agents can walk or drive: the ground that the scene defines, without the boxes that stand on it. Changes
/// are applied once a frame, after the fixed steps. Between two updates, any number of threads may search for points and paths.
/// </summary>
public sealed class NavigationMesh
{
    readonly Dictionary<int, AgentMesh> meshes = [];
    readonly List<WalkableOutline> outlines = [];
    readonly Dictionary<object, NavigationHole> holes = [];
    readonly List<NavigationHole> changedHoles = [];
    bool hasNewGround;

    public NavigationMesh() => Support(NavigationAgentType.Humanoid);

    /// <summary>The host's mesh. It is created at the first call.</summary>
    public static NavigationMesh Of(Host host) => host.ServiceOrNew(static host =>
    {
        var mesh = new NavigationMesh();
        host.FixedStepsEnd += mesh.Update;
        return mesh;
    });

    /// <summary>Adds a mesh for this type of agents. The one for pedestrians always exists.</summary>
    public void Support(NavigationAgentType type) => hasNewGround |= meshes.TryAdd(type.Id, new AgentMesh(type));

    /// <summary>Adds a mesh for the type with this id; an unknown id is ignored.</summary>
    public void Support(int agentType)
    {
        if (!meshes.ContainsKey(agentType) && NavigationAgentType.All.FirstOrDefault(type => type.Id == agentType) is { } type)
            Support(type);
    }

    public void Add(WalkableOutline outline)
    {
        outlines.Add(outline);
        hasNewGround = true;
    }

    public void Remove(WalkableOutline outline) => hasNewGround |= outlines.Remove(outline);

    /// <summary>Sets the one box that an owner cuts out of the mesh, or removes it with null.</summary>
    public void SetHole(object owner, NavigationHole? hole)
    {
        if (holes.Remove(owner, out var old))
            changedHoles.Add(old);
        if (hole is not { } box)
            return;
        holes.Add(owner, box);
        changedHoles.Add(box);
    }

    /// <summary>Builds the changed tiles again.</summary>
    public void Update()
    {
        if (!hasNewGround && changedHoles.Count == 0)
            return;
        foreach (var mesh in meshes.Values)
            mesh.Cut(hasNewGround ? mesh.SetGround(outlines) : changedHoles.SelectMany(mesh.CellsOf).Distinct().ToList(), holes.Values);
        hasNewGround = false;
        changedHoles.Clear();
    }

    /// <summary>The point of the mesh that is nearest to the given one, within a box round it. Invalid if there is none.</summary>
    /// <param name="extents">Half the size of the box.</param>
    /// <param name="areaMask">One bit for each area that is allowed.</param>
    public NavigationLocation MapLocation(Vector3 point, Vector3 extents, int agentType, int areaMask = -1) =>
        meshes.TryGetValue(agentType, out var mesh) ? mesh.Map(point, extents, areaMask) : default;
}
