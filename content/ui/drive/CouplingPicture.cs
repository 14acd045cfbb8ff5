/*
 * Draws a side view from plain blocks and animates two parts of it: the truck, which rolls left
 * under the trailer, and the legs, which then rise. Add builds the blocks once and passes the
 * moving and recoloured ones to the component. TurnedOn sets the cargo's look and restarts the
 * clock, and EachFrame advances it; both go through Show, which derives the whole pose from the
 * time alone.
 */
namespace Streethaul.Content;

/// <summary>
/// Shows from the side how a truck backs under the job's trailer. The player sees this while the screen is black and the real trailer is
/// coupled.
/// </summary>
sealed class CouplingPicture : SceneComponent
{
    const float BackingDistance = 130; // canvas units by which the truck backs up
    const float SecondsBefore = 0.4f, SecondsBacking = 1.3f, SecondsRaisingLegs = 0.4f;

    static readonly Color steel = Color.Hex("#55606E");

    RectTransform truck = null!, legs = null!;
    Image load = null!, sign = null!;
    float time;

    public static void Add(SceneObject parent)
    {
        var o = parent.Box("Coupling", Anchor.Middle, 0, -140, 720, 170);
        Block(o, 0, -3, 720, 3, steel);
        for (var x = 12; x < 720; x += 80)
            Block(o, x, -20, 48, 4, Look.Button);
        var legs = Block(o, 366, 0, 8, 54, steel);
        var trailer = o.Filling("Trailer");
        // The truck's box is as large as the picture, so the truck's blocks use the same
        // coordinates as the trailer's and x = 0 is the coupled position.
        var truck = o.Box("Truck", Anchor.BottomLeft, 0, 0, 720, 170);
        var load = Block(trailer, 100, 54, 370, 104, Look.Text, 6);
        Block(trailer, 112, 42, 170, 12, steel);
        foreach (var x in (ReadOnlySpan<float>)[126, 174, 222])
            Wheel(trailer, x);
        var sign = load.Object.Icon(Icons.Parcel, Anchor.Middle, 0, 0, 64, Look.Dark);
        Tractor(truck);
        o.Add<CouplingPicture>(p =>
        {
            p.truck = truck.Get<RectTransform>()!;
            p.legs = legs.Rect;
            p.load = load;
            p.sign = sign;
        });
    }

    static void Tractor(SceneObject o)
    {
        Block(o, 396, 26, 180, 18, steel);
        Block(o, 414, 44, 44, 8, Look.Quiet);
        Block(o, 482, 44, 6, 104, Look.Quiet);
        Block(o, 492, 30, 92, 100, Look.Accent);
        Block(o, 492, 130, 66, 18, Look.Accent);
        Block(o, 538, 86, 46, 34, Look.Dark);
        Block(o, 576, 40, 8, 12, Look.Text);
        Block(o, 566, 20, 22, 12, Look.Quiet);
        Wheel(o, 412);
        Wheel(o, 516);
    }

    static Image Block(SceneObject o, float x, float y, float width, float height, Color color, float cut = 0) =>
        o.Panel("Block", Anchor.BottomLeft, x, y, width, height, color, cut).Get<Image>()!;

    static void Wheel(SceneObject o, float x)
    {
        // A ring half as wide as the block leaves no hole, which makes a full disc.
        Block(o, x, 0, 44, 44, Color.Hex("#2E3948")).RingWidth = 22;
        Block(o, x + 12, 12, 20, 20, Look.Quiet).RingWidth = 6;
    }

    protected override void TurnedOn()
    {
        var cargo = Game.Instance.Player.playerCacheData.missionCargoType;
        load.Color = GameColorData.GetTrailerBoxUIColor(cargo);
        sign.Sprite = TextureData.Texture_GetCargoSprite(cargo);
        // Posing at once keeps the end of an earlier run from showing.
        Show(time = 0);
    }

    protected override void EachFrame() => Show(time += Host.Time.Delta);

    void Show(float seconds)
    {
        // Falls from 1 to 0 between 0.4 and 1.7 seconds. Squared below, it makes the truck slow
        // down as it arrives: at 1.05 seconds the share is 0.5 and 32.5 units remain.
        var distanceShare = 1 - Math.Clamp((seconds - SecondsBefore) / SecondsBacking, 0, 1);
        var lifted = 32 * Math.Clamp((seconds - SecondsBefore - SecondsBacking) / SecondsRaisingLegs, 0, 1);
        truck.AnchoredPosition.X = BackingDistance * distanceShare * distanceShare;
        legs.AnchoredPosition.Y = lifted;
        // The height shrinks by what the foot rises, so the top stays at 54, under the load.
        legs.SizeDelta.Y = 54 - lifted;
    }
}
