using Streethaul.Features;
using Streethaul.Visual;

namespace Streethaul.Content;

/// <summary>The houses that have awnings now. Only houses near the player have any.</summary>
sealed class HousesWithAwnings : HashSet<HouseTrim>;

/// <summary>
/// Gives a house of the map its roof. Houses near the player also get a
/// cornice, awnings and the paving round them. None of it has a collider.
/// </summary>
public sealed class HouseTrim : Component, IHouseTrim
{
    MeshRenderer? trim, forecourt;

    /// <summary>The house if it has awnings now, or null.</summary>
    BuildingPolygon? house;

    /// <summary>Metres from the house's middle to its farthest corner.</summary>
    float reach;

    /// <summary>Numbers of the awnings that are rolled up.</summary>
    HashSet<int>? rolledUp;

    /// <summary>PERF: all houses share one builder, so that its lists grow only once.</summary>
    MeshBuilder Builder => Host.ServiceOrNew<MeshBuilder>();

    public void AddTo(BuildingPolygon house, bool isNear)
    {
        RemoveAwnings();
        if (house.minRenderHeight > 0)
            return;
        if (isNear && !house.IsHall && house.renderHeight >= CityRecords.Look.shortBuildingHeight)
            AddAwnings(house);
        Build(house, isNear);
    }

    void AddAwnings(BuildingPolygon house)
    {
        this.house = house;
        var outline = OutlineOf(house);
        reach = 0;
        for (var i = 0; i < outline.Count; i++)
            reach = MathF.Max(reach, outline.Corner(i).Length());
        Host.ServiceOrNew<HousesWithAwnings>().Add(this);
    }

    void RemoveAwnings()
    {
        rolledUp?.Clear();
        if (house is null)
            return;
        house = null;
        Host.ServiceOrNew<HousesWithAwnings>().Remove(this);
    }

    void Build(BuildingPolygon house, bool isNear)
    {
        var outline = OutlineOf(house);
        var seed = new PlaceSeed(house.tileSpacePoints[0]);
        var isHall = house.IsHall;
        if (isHall)
            Object.Get<MeshRenderer>()!.Material = CityMaterials.Hall;
        else
            RoofModel.AddTo(Builder, outline, house.renderHeight, isNear, seed);
        if (this.house is not null)
            AwningModel.AddTo(Builder, outline, seed, rolledUp);
        Show(ref trim, CityMaterials.Plain, isNear);
        var paved = isHall ? ForecourtModel.YardWidth : ForecourtModel.WidthFor(house.renderHeight, house.StreetDistance);
        if (isNear)
            ForecourtModel.AddTo(Builder, outline, paved);
        Show(ref forecourt, CityMaterials.Forecourt, castsShadow: false);
    }

    static HouseFootprint OutlineOf(BuildingPolygon house) =>
        new(house.rawPolygon.points.AsSpan(0, house.rawPolygon.componentCount[0]));

    /// <summary>
    /// Rolls up the awnings that reach into a vehicle's box, as they would
    /// be drawn inside its cab. They stay so until the house is shown again.
    /// </summary>
    public void RollUpAwningsNear(Transform vehicle, in Bounds box)
    {
        var room = reach + box.Extents.Length();
        if (house is null || Vector3.DistanceSquared(vehicle.ToWorld(box.Center), Object.Transform.Position) > room * room)
            return;
        var hasChanged = false;
        foreach (var awning in new Awnings(OutlineOf(house), new PlaceSeed(house.tileSpacePoints[0])))
            if (RollsUpAwnings.Meets(ToWorld(awning.From + awning.Slope), ToWorld(awning.To + awning.Slope), vehicle, box))
                hasChanged |= (rolledUp ??= []).Add(awning.Number);
        if (hasChanged)
            Build(house, isNear: true);

        Vector3 ToWorld(Vector3 point) => Object.Transform.ToWorld(point);
    }

    public void Remove()
    {
        RemoveAwnings();
        trim?.IsVisible = false;
        forecourt?.IsVisible = false;
    }

    protected override void Detached()
    {
        RemoveAwnings();
        trim?.Mesh!.Destroy();
        forecourt?.Mesh!.Destroy();
    }

    void Show(ref MeshRenderer? renderer, Material material, bool castsShadow)
    {
        if (Builder.TriangleCount == 0)
            return;
        renderer ??= Object.Add<MeshRenderer>(r =>
        {
            r.Mesh = new() { Name = "HouseTrim" };
            r.Material = material;
        });
        Builder.Fill(renderer.Mesh!);
        Builder.Clear();
        renderer.IsVisible = true;
        renderer.CastsShadow = castsShadow;
    }
}
