namespace Streethaul.Splines;

/// <summary>Creates the keys for a container's data in the cache of meshes. They are formatted again only after a change.</summary>
sealed class MeshKeys(MeshContainer container)
{
    string mesh = "", data = "";
    string? sceneName;
    (int Transform, int Origin, int Resolution, bool OnlyZ) builtFrom;

    /// <summary>Set at the first call. It doesn't change if the container is moved to another scene.</summary>
    public string SceneName => sceneName ??= container.GetMeshComponent.Object.Scene.Name;

    public string Mesh
    {
        get
        {
            if (builtFrom != Current)
                Update();
            return mesh;
        }
    }

    public string Data
    {
        get
        {
            if (builtFrom with { Transform = 0 } != Current with { Transform = 0 })
                Update();
            return data;
        }
    }

    (int Transform, int Origin, int Resolution, bool OnlyZ) Current =>
        (
            container.GetMeshComponent.Object.InstanceId,
            container.originMesh?.InstanceId ?? 0,
            container.Resolution,
            container.OnlyZResolution);

    public void Update()
    {
        if (builtFrom == Current)
            return;
        builtFrom = Current;
        var (transform, origin, resolution, onlyZ) = builtFrom;
        var shared = $"{origin}*0*{resolution}*{(onlyZ ? 1 : 0)}";
        mesh = $"{transform}*{shared}";
        data = $"{SceneName}*{shared}";
    }
}
