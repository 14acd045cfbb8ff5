namespace Streethaul.Splines;

/// <summary>Texts that name a container's meshes in the cache. They are formatted again only when something in them changed.</summary>
sealed class MeshKeys(MeshContainer container)
{
    string mesh = "", data = "";
    string? sceneName;
    (int Transform, int Origin, int Resolution, bool OnlyZ) builtFrom;

    /// <summary>Taken once: a container that moves to another scene keeps it.</summary>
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
