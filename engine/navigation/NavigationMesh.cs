using System.Numerics;

namespace Streethaul.Engine;

/// <summary>
/// Where one can walk in a scene: the ground that the scene names, without the boxes that stand on it. What has changed is cut anew
/// once a frame, after the fixed steps; between two such moments any number of threads may look for places and ways.
/// </summary>
public sealed class NavigationMesh
{
    readonly Dictionary<int, AgentMesh> meshes = [];
    readonly List<WalkableOutline> outlines = [];
    readonly Dictionary<object, NavigationHole> holes = [];
    readonly List<NavigationHole> changedHoles = [];
    bool hasNewGround;

    public NavigationMesh() => Support(NavigationAgentType.Humanoid);

    /// <summary>The host's mesh; made at the first use.</summary>
    public static NavigationMesh Of(Host host)
    {
        if (host.Service<NavigationMesh>() is { } known)
            return known;
        var made = new NavigationMesh();
        host.FixedStepsEnd += made.Update;
        host.SetService(made);
        return made;
    }

    /// <summary>Makes a mesh for these agents too. People have one anyway.</summary>
    public void Support(NavigationAgentType type) => hasNewGround |= meshes.TryAdd(type.Id, new AgentMesh(type));

    /// <summary>The same for the number of a type; nothing happens for an unknown one.</summary>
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

    /// <summary>Sets the one box that somebody cuts out of the mesh; null for none.</summary>
    public void SetHole(object owner, NavigationHole? hole)
    {
        if (holes.Remove(owner, out var old))
            changedHoles.Add(old);
        if (hole is not { } box)
            return;
        holes.Add(owner, box);
        changedHoles.Add(box);
    }

    /// <summary>Cuts what has changed anew.</summary>
    public void Update()
    {
        if (!hasNewGround && changedHoles.Count == 0)
            return;
        foreach (var mesh in meshes.Values)
            mesh.Cut(hasNewGround ? mesh.LayOut(outlines) : changedHoles.SelectMany(mesh.CellsOf).Distinct().ToList(), holes.Values);
        hasNewGround = false;
        changedHoles.Clear();
    }

    /// <summary>The nearest place on the mesh within a box round the point; an invalid one if there is none.</summary>
    /// <param name="extents">Half the box's size.</param>
    /// <param name="areaMask">A bit for each area that counts.</param>
    public NavigationLocation MapLocation(Vector3 point, Vector3 extents, int agentType, int areaMask = -1) =>
        meshes.TryGetValue(agentType, out var mesh) ? mesh.Map(point, extents, areaMask) : default;
}
