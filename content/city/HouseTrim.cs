using Streethaul.Features;
using Streethaul.Visual;

namespace Streethaul.Content;

/// <summary>Only near houses have any.</summary>
sealed class HousesWithAwnings : HashSet<HouseTrim>;

/// <summary>
/// Gives a house of the map its roof and, from near, its cornice, its awnings and the paving round it. One can't bump into any of it.
/// </summary>
public sealed class HouseTrim : Component, IHouseTrim
{
    MeshRenderer? trim, forecourt;

    /// <summary>While it has awnings.</summary>
    BuildingPolygon? house;

    /// <summary>Metres from its middle to the farthest corner.</summary>
    float reach;

    /// <summary>The numbers of those awnings.</summary>
    HashSet<int>? rolledUp;

    /// <summary>PERF: one for all houses, so that its lists grow only once.</summary>
    MeshBuilder Builder => Host.ServiceOrNew<MeshBuilder>();

    public void PutOn(BuildingPolygon house, bool isNear)
    {
        ForgetAwnings();
        if (house.minRenderHeight > 0)
            return;
        if (isNear && !house.IsHall && house.renderHeight >= CityRecords.Look.shortBuildingHeight)
            HangOutAwnings(house);
        Build(house, isNear);
    }

    void HangOutAwnings(BuildingPolygon house)
    {
        this.house = house;
        var outline = OutlineOf(house);
        reach = 0;
        for (var i = 0; i < outline.Count; i++)
            reach = MathF.Max(reach, outline.Corner(i).Length());
        Host.ServiceOrNew<HousesWithAwnings>().Add(this);
    }

    void ForgetAwnings()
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
        var dice = new Dice(house.tileSpacePoints[0]);
        var isHall = house.IsHall;
        if (isHall)
            Object.Get<MeshRenderer>()!.Material = CityMaterials.Hall;
        else
            RoofModel.AddTo(Builder, outline, house.renderHeight, isNear, dice);
        if (this.house is not null)
            AwningModel.AddTo(Builder, outline, dice, rolledUp);
        Show(ref trim, CityMaterials.Plain, isNear);
        var paved = isHall ? ForecourtModel.YardWidth : ForecourtModel.WidthFor(house.renderHeight, house.StreetDistance);
        if (isNear)
            ForecourtModel.AddTo(Builder, outline, paved);
        Show(ref forecourt, CityMaterials.Forecourt, castsShadow: false);
    }

    static Footprint OutlineOf(BuildingPolygon house) =>
        new(house.rawPolygon.points.AsSpan(0, house.rawPolygon.componentCount[0]));

    /// <summary>
    /// Rolls up the awnings that hang into a vehicle's box: they would go through its cab. They stay so until the house is shown anew.
    /// </summary>
    public void MakeWayFor(Transform vehicle, in Bounds box)
    {
        var room = reach + box.Extents.Length();
        if (house is null || Vector3.DistanceSquared(vehicle.ToWorld(box.Center), Object.Transform.Position) > room * room)
            return;
        var hasChanged = false;
        foreach (var awning in new Awnings(OutlineOf(house), new Dice(house.tileSpacePoints[0])))
            if (HangsInto(awning, vehicle, box))
                hasChanged |= (rolledUp ??= []).Add(awning.Number);
        if (hasChanged)
            Build(house, isNear: true);
    }

    /// <summary>Its lower edge comes first, since it is the farthest from the wall.</summary>
    bool HangsInto(in Awning awning, Transform vehicle, in Bounds box)
    {
        const int looks = 12;
        for (var i = 0; i <= looks; i++)
        {
            var edge = Vector3.Lerp(awning.From, awning.To, (float)i / looks) + awning.Slope;
            if (box.Contains(vehicle.ToLocal(Object.Transform.ToWorld(edge))))
                return true;
        }
        return false;
    }

    public void TakeOff()
    {
        ForgetAwnings();
        trim?.IsVisible = false;
        forecourt?.IsVisible = false;
    }

    protected override void Detached()
    {
        ForgetAwnings();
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
