/*
 * Refills one reused Picture per call of Take: it updates the render table, copies the frame's
 * settings, light and particles, and then adds the views. Each camera, shadow map and ground plan
 * goes through the same two steps: Find writes the rows inside the view to the shared buffer
 * "found", and Sort groups them by batch into Picture.Rows and adds the view's runs. So each Find
 * must be followed by its Sort before the next Find. Shadows and plan come after the cameras,
 * because both use the last camera view.
 */
using System.Numerics;

namespace Streethaul.Engine;

/// <summary>
/// Creates the <see cref="Picture"/> of a frame from everything visible in a host. If nothing changes, it allocates no memory.
/// </summary>
public sealed class PictureTaker
{
    /// <summary>
    /// While the scene is hidden, one in this many frames is drawn anyway. The graphics driver then gets new meshes
    /// and textures before they are needed.
    /// </summary>
    const int DrawnOfCovered = 8;

    readonly Picture picture = new();
    readonly Stack<View> spareViews = [];
    readonly ShadowCasters casters = new();
    int[] found = [], starts = [];
    int framesCovered;

    public Picture Take(Host host)
    {
        var world = VisibleWorld.Of(host);
        var settings = GraphicsSettings.Of(host);
        world.Letters.Refresh(host.Ui.Atlas);
        // This comes before any culling, since it can move rows to other numbers, and Find and
        // Sort store row numbers.
        world.Table.Update();
        Reset();
        picture.Objects = world.Table;
        picture.Quality = DrawingQuality.Of(settings.Quality);
        picture.Light = Light.Of(world.Sun);
        picture.WindowSize = world.WindowSize;
        // The remainder is taken before the conversion to float, so the number stays small: 7205.5
        // becomes 5.5.
        picture.Seconds = (float)(host.Time.Now % 3600);
        picture.Ui = host.Service<UiPicture>();
        world.DebugLines.MoveTo(picture, host.Time.Now);
        TakeParticles(world);

        // The counter advances only in covered frames, since && skips it otherwise. Covered frames
        // 1 to 7 stay without views, and the 8th gets them.
        picture.IsCovered = world.IsCovered && ++framesCovered % DrawnOfCovered != 0;
        if (!picture.IsCovered)
            AddViews(world);
        if (picture.Views.Count > 0)
            AddShadows(world.Table, picture.Views[^1]);
        picture.Plan.Follow(picture.Views.Count > 0 ? picture.Views[^1] : null, host.Time.Now, world.HasNewStreets);
        if (picture.Plan.IsNew)
        {
            FillPlan(world.Table, picture.Plan.View, picture.Views[^1].LayerMask);
            // Cleared only once a plan was filled, so new streets stay noted through frames
            // without a new plan.
            world.HasNewStreets = false;
        }
        return picture;
    }

    void Reset()
    {
        foreach (var view in picture.Views)
            spareViews.Push(view);
        foreach (var view in picture.Shadows)
            spareViews.Push(view);
        picture.Views.Clear();
        picture.Shadows.Clear();
        picture.RowCount = picture.ParticleCount = 0;
    }

    View NewView()
    {
        // Only the values that Sort adds to are reset. The others keep those of an earlier use
        // until the caller sets them.
        var view = spareViews.TryPop(out var spare) ? spare : new View();
        view.Runs.Clear();
        view.Triangles = view.SolidRuns = 0;
        return view;
    }

    void AddViews(VisibleWorld world)
    {
        foreach (var camera in world.Cameras)
            if (camera.Target is not null && (camera.DrawsEveryFrame || camera.IsAskedToDraw))
                AddView(world.Table, camera);
        // The main camera comes last, because Take uses the last view for shadows and plan.
        if (world.MainCamera is { } main)
            AddView(world.Table, main);
    }

    void AddView(RenderTable table, Camera camera)
    {
        // A request counts for one view. In covered frames without views it stays pending.
        camera.IsAskedToDraw = false;
        var view = NewView();
        view.Eye = camera.DrawsFrom?.Place ?? camera.Transform.Position;
        view.Rotation = camera.Transform.Rotation;
        view.Matrix = Projection.View(view.Eye, view.Rotation);
        view.Projection = camera.ProjectionAt(camera.DrawsFrom?.Scale ?? 1);
        view.ViewProjection = view.Matrix * view.Projection;
        view.Target = camera.Target;
        view.Background = camera.Background;
        view.Effects = camera.Effects;
        view.IsOrthographic = camera.IsOrthographic;
        view.IsMirrored = camera.IsMirrored;
        view.LayerMask = camera.LayerMask;
        picture.Views.Add(view);
        var smallest = camera.IsOrthographic ? 0 : picture.Quality.SmallestSize;
        Sort(view, table, Find(view, view.Eye, table, smallest, table.Layers, camera.LayerMask));
    }

    void AddShadows(RenderTable table, View main)
    {
        if (main.IsOrthographic)
            return;
        var quality = picture.Quality;
        var layers = casters.Mark(table, main, quality.ShadowDistance, picture.Light.Direction);
        var from = 0f;
        for (var i = 0; i < quality.ShadowMaps; i++)
        {
            var share = (i + 1f) / quality.ShadowMaps;
            // The power makes near maps short and far ones long. With 4 maps and a distance of
            // 100, they end at about 4.7, 21.8, 53.1 and 100. ShadowEnds has four places, which
            // limits the number of maps.
            var to = quality.ShadowDistance * MathF.Pow(share, 2.2f);
            picture.ShadowEnds[i] = to;
            var shadow = NewView();
            ShadowFit.Fit(shadow, main, picture.Light.Direction, from, to, quality.ShadowSize);
            picture.Shadows.Add(shadow);
            Sort(shadow, table, Find(shadow, main.Eye, table, quality.SmallestShadow, layers, main.LayerMask));
            from = to;
        }
    }

    void FillPlan(RenderTable table, View plan, int mask)
    {
        var seen = Find(plan, plan.Eye, table, 0, table.Layers, mask);
        var kept = 0;
        for (var i = 0; i < seen; i++)
            if (GroundPlan.Shows(table.Batches.ByNumber[table.BatchNumbers[found[i]]]!.Material))
                found[kept++] = found[i];
        Sort(plan, table, kept);
    }

    int Find(View view, Vector3 eye, RenderTable table, float smallest, int[] layers, int mask)
    {
        if (found.Length < table.Count)
            found = new int[table.Count * 2];
        return Frustum.Find(table, view.ViewProjection, eye, smallest, layers, mask, found);
    }

    /// <summary>Sorts the found rows by their batch, with a counting sort.</summary>
    void Sort(View view, RenderTable table, int n)
    {
        // "starts" holds first the count of each batch, then its first place, then its next free
        // place. If rows 7, 2, 9 have batches 1, 0, 1 and RowCount is 10, batch 0 gets place 10
        // and batch 1 gets 11 and 12, which gives 2, 7, 9.
        var batches = table.Batches;
        if (starts.Length < batches.ByNumber.Count)
            starts = new int[batches.ByNumber.Count * 2];
        // Resizing keeps the rows of earlier views, whose runs refer to them by index.
        if (picture.Rows.Length < picture.RowCount + n)
            Array.Resize(ref picture.Rows, (picture.RowCount + n) * 2);

        Array.Clear(starts);
        for (var i = 0; i < n; i++)
            starts[table.BatchNumbers[found[i]]]++;
        foreach (var number in batches.NumbersInOrder)
        {
            var count = starts[number];
            if (count == 0)
                continue;
            var batch = batches.ByNumber[number]!;
            view.Runs.Add(new Run(batch, picture.RowCount, count));
            // Ends as the index after the last solid run, so solid batches must precede
            // transparent ones in NumbersInOrder.
            if (!batch.Material.IsTransparent)
                view.SolidRuns = view.Runs.Count;
            view.Triangles += batch.Triangles * count;
            starts[number] = picture.RowCount;
            picture.RowCount += count;
        }
        for (var i = 0; i < n; i++)
            picture.Rows[starts[table.BatchNumbers[found[i]]]++] = found[i];
    }

    void TakeParticles(VisibleWorld world)
    {
        foreach (var emitter in world.Particles)
        {
            var sprites = emitter.Sprites;
            // The emitters' sprites are joined in one array, and growing it keeps those already
            // copied.
            var end = picture.ParticleCount + sprites.Length;
            if (picture.Particles.Length < end)
                Array.Resize(ref picture.Particles, end * 2);
            sprites.CopyTo(picture.Particles.AsSpan(picture.ParticleCount));
            picture.ParticleCount = end;
        }
    }
}
