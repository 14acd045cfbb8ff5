using System.Numerics;

namespace Streethaul.Splines;

/// <summary>
/// Adds populations to a spline and removes them. The copies of an added population are placed again whenever the population or the spline
/// changes. Unused copies are kept in a pool and used again.
/// </summary>
public static class Populations
{
    public static void AddPopulation(this Spline spline, Population population)
    {
        if (population.Invalid || population.HasTemplateParts || !spline.populations.Registered.Add(population))
            return;
        population.Clear();
    }

    public static bool ContainsPopulation(this Spline spline, Population population) => spline.populations.Registered.Contains(population);

    public static void RemovePopulation(this Spline spline, Population population, PopulationRemoveOption option)
    {
        if (option != PopulationRemoveOption.DO_NOTHING)
            spline.populations.RemoveCopies(population, option);
        spline.populations.Registered.Remove(population);
    }

    public static void ClearPopulations(this Spline spline, PopulationRemoveOption option)
    {
        foreach (var population in spline.populations.Registered.Reverse().ToArray())
            spline.RemovePopulation(population, option);
    }

    /// <summary>
    /// Returns the pool of unused copies. All populations of the spline with the same template share it, but bent copies and followers have
    /// separate pools.
    /// </summary>
    public static List<SplineObject> GetPopulationPool(this Spline spline, Template template, bool deformation) =>
        spline.populations.PoolOf(template, deformation);

    /// <summary>
    /// Creates the copies once and bends them immediately. Afterwards the spline doesn't update them any more, and they belong to the
    /// caller.
    /// </summary>
    public static void BakePopulation(this Spline spline, Population population, ICollection<SplineObject>? result = null)
    {
        var layout = new PopulationLayout(population, spline, countsWholeLength: true);
        var baked = new List<SplineObject>();
        for (var i = 0; i < layout.Count; i++)
        {
            var copy = Create(spline, population);
            if (population.Deform)
                spline.CreateDeformationsForChildren(copy.Object, baked);
            baked.Add(copy);
            Prepare(copy, population, layout, i);
            population.InvokeAfterInstanceSpawned(copy, PopulationSpawnSource.CREATED);
        }
        if (layout.Mode == PopulationFillMode.SNAP_LAST && baked.Count > 0)
            layout.SnapLast(baked[^1]);
        foreach (var so in baked)
        {
            so.Enabled = false;
            result?.Add(so);
        }
        spline.jobs.DeformNow(baked);
    }

    internal static SplineObject Create(Spline spline, Population population)
    {
        var copy = spline.Object.Scene.Create(population.Template);
        return population.Deform
            ? spline.CreateDeformation(
                copy,
                Vector3.Zero,
                population.TemplateRotationOffset,
                population.Parent,
                population.WorldPositionStays)
            : spline.CreateFollower(
                copy,
                Vector3.Zero,
                population.TemplateRotationOffset,
                population.Parent,
                population.WorldPositionStays);
    }

    internal static void Prepare(SplineObject copy, Population population, in PopulationLayout layout, int index)
    {
        copy.localSplinePosition = layout.PositionOf(index);
        copy.Transform.LocalScale = layout.Scale;
        copy.SkipTangents = population.SkipTangents;
        if (population.Resolution > 0)
            foreach (var container in copy.meshContainers)
                container.Resolution = population.Resolution;
    }
}
