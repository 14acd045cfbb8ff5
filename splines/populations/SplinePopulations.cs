/*
 * Keeps the copies of each registered population in line with the spline. Update checks every
 * population for changes and sends the outdated ones either to Place, which corrects the visible
 * copies directly, or to PlaceHidden, which works with two sets: activeSet is on view while
 * deformingSet is being bent. Both get their numbers from a PopulationLayout and their copies from
 * Spawn, which prefers pooled copies to new ones. Copies given up go back to the pool, so
 * populations with the same template and mode can pass them to each other.
 */
using static Streethaul.Splines.GeneralUtility;

namespace Streethaul.Splines;

/// <summary>The populations of one spline, and the pools of their unused copies.</summary>
sealed class SplinePopulations(Spline spline)
{
    readonly Dictionary<(Template Template, bool Deform), List<SplineObject>> pools = [];
    readonly List<Population> due = [];

    public readonly HashSet<Population> Registered = [];

    /// <summary>True while all objects are bent immediately. Then new copies are shown at once, and not only at the next update.</summary>
    public bool MustFinish;

    public List<SplineObject> PoolOf(Template template, bool deform)
    {
        // The list is created at the first request and stays the same object afterwards, so a
        // caller may hold it while copies are added and taken.
        if (!pools.TryGetValue((template, deform), out var pool))
            pools[(template, deform)] = pool = [];
        pool.RemoveAll(IsDestroyed);
        return pool;
    }

    /// <summary>Somebody else may have destroyed the copy.</summary>
    static bool IsDestroyed(SplineObject copy) => !copy.Exists();

    public void Update(bool splineChanged, bool jobsSpanFrames)
    {
        if (Registered.Count == 0)
            return;
        // An event handler may add or remove populations, so this loop uses a copy of the set.
        due.Clear();
        due.AddRange(Registered);
        foreach (var population in due)
        {
            // IsVersionDirty stands first because it also stores the version and length it has
            // seen; behind a true splineChanged it would be skipped, and the same change would be
            // reported again later. The |= keeps a change pending when the population is passed
            // over below.
            population.isOutdated |= population.IsVersionDirty(spline.Length) || splineChanged;
            if (!Registered.Contains(population) || !population.isOutdated && !population.waitsToBeShown)
                continue;
            // A postponed population keeps its flags and is tried again at the next update. Only
            // PlaceHidden fills deformingSet, so the second condition concerns just populations
            // with UpdateOverTime.
            if (!population.UpdateOverTime && jobsSpanFrames || !MustFinish && population.deformingSet.Exists(IsStillUnbent))
                continue;
            // One change needs two passes. The first spawns a hidden set and sets this flag; once
            // that set is bent, the second pass runs with isOutdated false, shows the set, spawns
            // the next one and clears the flag.
            population.waitsToBeShown = population.isOutdated && population.UpdateOverTime && !MustFinish;
            population.isOutdated = false;
            if (population.UpdateOverTime)
                PlaceHidden(population);
            else
                Place(population);
            population.InvokeAfterUpdate();
        }
    }

    /// <summary>With <see cref="Spline.FrameSpreading"/>, it takes several frames until all copies have been bent.</summary>
    bool IsStillUnbent(SplineObject copy) => spline.ContainsSplineObject(copy) && copy.version != copy.oldVersion;

    // ---- placing copies while they are visible ----

    void Place(Population population)
    {
        var layout = new PopulationLayout(population, spline, countsWholeLength: false);
        var active = population.activeSet;
        var pool = PoolOf(population.Template, population.Deform);
        active.RemoveAll(IsDestroyed);
        // Copies are reused by index. With 5 active and a count of 3, copies 0 to 2 move and 4,
        // then 3, go to the pool; a count of 0 empties the row.
        for (var i = 0; i < Math.Min(active.Count, layout.Count); i++)
            Move(active[i], layout, i);
        while (active.Count < layout.Count)
        {
            active.Add(Spawn(population, pool, layout, active.Count, out var source));
            population.InvokeAfterInstanceSpawned(active[^1], source);
        }
        while (active.Count > layout.Count)
        {
            AddToPool(active[^1], pool);
            active[^1].Object.SetActive(false);
            population.InvokeAfterInstanceDespawned(active[^1]);
            active.RemoveAt(active.Count - 1);
        }
        // A copy that was last before may now be in the middle, for example copy 2 when the row
        // grows from 3 to 4. Its old snap must go before the new last copy gets one.
        foreach (var copy in active)
            PopulationLayout.DontSnap(copy);
        if (layout.Mode == PopulationFillMode.SNAP_LAST && active.Count > 0)
            layout.SnapLast(active[^1]);
    }

    static void Move(SplineObject copy, in PopulationLayout layout, int index)
    {
        copy.localSplinePosition = layout.PositionOf(index);
        if (IsEqual(copy.Transform.LocalScale, layout.Scale, Tolerance))
            return;
        copy.Transform.LocalScale = layout.Scale;
        // A new scale changes the shape, so the copy must be bent again even if its position is
        // the same.
        copy.MarkVersionDirty();
    }

    SplineObject Spawn(
        Population population,
        List<SplineObject> pool,
        in PopulationLayout layout,
        int index,
        out PopulationSpawnSource source)
    {
        // Decided before the copy is taken, since taking it may empty the pool.
        source = pool.Count > 0 ? PopulationSpawnSource.POOLED : PopulationSpawnSource.CREATED;
        var copy = source == PopulationSpawnSource.POOLED ? TakeFromPool(population, pool) : Populations.Create(spline, population);
        Populations.Prepare(copy, population, layout, index);
        // A pooled copy may still count as bent from its earlier use. Marking it makes
        // IsStillUnbent wait for it.
        copy.MarkVersionDirty();
        return copy;
    }

    SplineObject TakeFromPool(Population population, List<SplineObject> pool)
    {
        var copy = pool[0];
        pool.RemoveAt(0);
        copy.Object.SetActive(true);
        // Like a new copy, it is hidden until it has been bent.
        copy.canInternallyChangeRenderState = true;
        copy.RenderMeshInternal(false);
        // The previous user of the shared pool may have had another parent.
        copy.Transform.SetParent(population.Parent ?? spline.Transform);
        return copy;
    }

    static void AddToPool(SplineObject copy, List<SplineObject> pool)
    {
        // PoolOf removes destroyed copies only when it is called, and callers go on using the
        // list, so a destroyed copy must not get in here.
        if (IsDestroyed(copy))
            return;
        copy.RenderMesh(false);
        pool.Add(copy);
    }

    // ---- placing new copies while the old ones stay visible ----

    void PlaceHidden(Population population)
    {
        var pool = PoolOf(population.Template, population.Deform);
        foreach (var copy in population.activeSet)
        {
            AddToPool(copy, pool);
            population.InvokeAfterInstanceDespawned(copy);
        }
        population.activeSet.Clear();
        foreach (var copy in population.deformingSet)
        {
            // When everything is bent at once, the waiting set would show an outdated shape, so it
            // is pooled and the set spawned below is visible from the start.
            if (MustFinish)
                AddToPool(copy, pool);
            else
            {
                copy.RenderMesh(true);
                population.activeSet.Add(copy);
            }
            // Shown copies leave the spline, and pooled ones are added again below when they are
            // reused.
            spline.RemoveSplineObject(copy);
        }
        population.deformingSet.Clear();

        var layout = new PopulationLayout(population, spline, countsWholeLength: false);
        for (var i = 0; i < layout.Count; i++)
        {
            var copy = Spawn(population, pool, layout, i, out var source);
            copy.EnsureMeshesInitialized();
            if (!MustFinish)
                copy.RenderMesh(false);
            PopulationLayout.DontSnap(copy);
            spline.AddSplineObject(copy);
            population.deformingSet.Add(copy);
            population.InvokeAfterInstanceSpawned(copy, source);
        }
        if (layout.Mode == PopulationFillMode.SNAP_LAST && layout.Count > 0)
            layout.SnapLast(population.deformingSet[^1]);
    }

    // ---- removing copies ----

    public void RemoveCopies(Population population, PopulationRemoveOption option)
    {
        // Running jobs may still be bending the hidden set, so they are completed before its
        // copies are pooled or destroyed.
        if (population.UpdateOverTime && spline.jobState != JobState.IDLE)
            spline.jobs.CompleteOngoing();
        RemoveCopies(population, population.deformingSet, option);
        RemoveCopies(population, population.activeSet, option);
    }

    void RemoveCopies(Population population, List<SplineObject> copies, PopulationRemoveOption option)
    {
        for (var i = copies.Count - 1; i >= 0; i--)
        {
            spline.RemoveSplineObject(copies[i]);
            if (option == PopulationRemoveOption.DESTROY)
                copies[i].Object.Destroy();
            else
            {
                copies[i].Object.SetActive(false);
                PoolOf(population.Template, population.Deform).Add(copies[i]);
            }
            // Handlers run after the copy has been pooled or destroyed, while it is still in its
            // list; hidden copies are reported too.
            population.InvokeAfterInstanceDespawned(copies[i]);
        }
        copies.Clear();
    }
}
