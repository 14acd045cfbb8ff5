namespace Streethaul.Splines.Examples;

/// <summary>Creates more and more instances of meshes, and moves them along a spline.</summary>
public sealed class InstanceHandler : SceneComponent
{
    public readonly record struct Instance(Mesh mesh, IReadOnlyList<Material> materials);

    const float tick = 0.1f;

    /// <summary>Speed in metres per second.</summary>
    public float speed;

    /// <summary>How much <see cref="spawnAmount"/> increases in a second.</summary>
    public float spawnSpeed = 1;

    /// <summary>The largest random offset of new instances, in metres.</summary>
    public float ranOffset = 2;

    /// <summary>How much that offset increases in a second.</summary>
    public float ranOffsetIncreaseSpeed = 0.1f;

    public List<Instance> instances = [];

    /// <summary>If true, instances that reach the end after <see cref="switchToBlackTime"/> seconds become black.</summary>
    public bool switchToBlack;
    public float switchToBlackTime;

    /// <summary>If this is null, instances keep their colour.</summary>
    public Material? blackMaterial;

    /// <summary>The largest number of instances; 0 means no limit.</summary>
    public int limit;

    Spline spline = null!;
    float switchToBlackTimer, spawnTimer;

    /// <summary>How many instances are created in each tenth of a second.</summary>
    public float spawnAmount { get; private set; }

    /// <summary>The handler that was started last.</summary>
    public static InstanceHandler? instance =>
        Host.Current?.Service<InstanceHandler>() is { IsDestroyed: false } handler ? handler : null;

    protected override void FirstFrame()
    {
        Host.SetService(this);
        spline = Get<Spline>()!;
        spline.instancingOptimizationFlags = SplineOptimizationFlags.DISABLE_NOISE | SplineOptimizationFlags.DISABLE_SADDLE_SKEW
            | SplineOptimizationFlags.DISABLE_Z_ROTATION | SplineOptimizationFlags.DISABLE_SPLINE_PROFILE;
        spline.InstancingReceiveShadows = false;
    }

    protected override void EachFrame()
    {
        var seconds = Host.Time.Delta;
        spawnAmount += seconds * spawnSpeed;
        ranOffset += seconds * ranOffsetIncreaseSpeed;
        spawnTimer += seconds;
        switchToBlackTimer += seconds;
        if (spawnTimer > tick)
        {
            spawnTimer = 0;
            CreateInstances(spawnAmount);
        }
        foreach (var batch in spline.instanceBatches.Values.ToArray())
            Move(batch);
    }

    void Move(InstanceBatch batch)
    {
        var job = new SetPositionJob(batch, Host.Time.Delta, speed, spline.Length);
        JobRun.Start(job.Execute, batch.Count, isWaitedFor: true).Complete();
        foreach (var happened in job.events)
        {
            if (happened.instance.GetSplineInstance(spline) is not { } copy)
                continue;
            if (happened.type == EventType.CROSSING)
                Branch(copy, happened.instance);
            else
                StartAgain(copy);
        }
    }

    void Branch(SplineInstance copy, in NativeSplineInstance record)
    {
        var crossed = spline.GetSegmentAtIndex(record.closestSegmentIndex);
        if (crossed.LinkCount() == 0)
            return;
        var link = crossed.GetLinkAtIndex(Host.Random.Next(crossed.LinkCount()));
        copy.SetParent(link.SplineParent);
        copy.SplinePosition = record.SplinePosition with { Z = link.ZPosition };
    }

    void StartAgain(SplineInstance copy)
    {
        copy.SplinePosition = copy.SplinePosition with { Z = 0 };
        if (!switchToBlack || blackMaterial is null || switchToBlackTimer <= switchToBlackTime)
            return;
        if (copy.GetMaterialAtIndex(0) != blackMaterial)
            copy.SetMaterialAtIndex(0, blackMaterial);
    }

    /// <summary>If the amount isn't a whole number, the fraction is the chance of one more instance.</summary>
    public void CreateInstances(float amount)
    {
        var count = (int)amount;
        if (Host.Random.NextSingle() < amount - count)
            count++;
        if (limit > 0)
            count = Math.Min(count, limit - spline.InstanceCount);
        for (var i = 0; i < count; i++)
            Create(0.4f, 1);
    }

    void Create(float minScale, float maxScale)
    {
        var kind = Host.Random.Pick(instances);
        var material = Host.Random.Pick(kind.materials);
        var position = Host.Random.Between(new Vector3(-ranOffset), new Vector3(ranOffset));
        var scale = new Vector3(Host.Random.Between(minScale, maxScale));
        spline.CreateSplineInstance(kind.mesh, material, position, Quaternion.Identity, scale);
    }
}
