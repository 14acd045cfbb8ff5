using Streethaul.Features;
using Streethaul.Visual;

namespace Streethaul.Content;

/// <summary>
/// Gives a house of the map its roof and, from near, its cornice, its awnings and the paving round it. One can't bump into any of it.
/// </summary>
public sealed class HouseTrim : Component, IHouseTrim
{
    MeshRenderer? trim, forecourt;

    /// <summary>PERF: one for all houses, so that its lists grow only once.</summary>
    MeshBuilder Builder => Host.ServiceOrNew<MeshBuilder>();

    public void PutOn(BuildingPolygon house, bool isNear)
    {
        if (house.minRenderHeight > 0)
            return;
        var outline = new Footprint(house.rawPolygon.points.AsSpan(0, house.rawPolygon.componentCount[0]));
        var dice = new Dice(house.tileSpacePoints[0]);
        var isHall = house.IsHall;
        if (isHall)
            Object.Get<MeshRenderer>()!.Material = CityMaterials.Hall;
        else
            RoofModel.AddTo(Builder, outline, house.renderHeight, isNear, dice);
        if (isNear && !isHall && house.renderHeight >= CityRecords.Look.shortBuildingHeight)
            AwningModel.AddTo(Builder, outline, dice);
        Show(ref trim, CityMaterials.Plain, isNear);
        var paved = isHall ? ForecourtModel.YardWidth : ForecourtModel.WidthFor(house.renderHeight, house.StreetDistance);
        if (isNear)
            ForecourtModel.AddTo(Builder, outline, paved);
        Show(ref forecourt, CityMaterials.Forecourt, castsShadow: false);
    }

    public void TakeOff()
    {
        trim?.IsVisible = false;
        forecourt?.IsVisible = false;
    }

    protected override void Detached()
    {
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
