using System.Numerics;

namespace Streethaul.Splines;

/// <summary>
/// Populations of a spline. A registered one is laid anew whenever it or the spline changed, and takes back copies that it
/// put aside before it makes new ones.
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
            spline.populations.TakeOff(population, option);
        spline.populations.Registered.Remove(population);
    }

    public static void ClearPopulations(this Spline spline, PopulationRemoveOption option)
    {
        foreach (var population in spline.populations.Registered.Reverse().ToArray())
            spline.RemovePopulation(population, option);
    }

    /// <summary>The copies put aside, for any population with the same template.</summary>
    public static List<SplineObject> GetPopulationPool(this Spline spline, Template template, bool deformation) =>
        spline.populations.PoolOf(template, deformation);

    /// <summary>
    /// Lays copies once and bends them before it returns. They belong to the caller; the spline leaves them alone from then
    /// on.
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
