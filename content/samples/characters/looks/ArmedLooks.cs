/*
 * Defines one look for the police and one for everybody else, and builds the body mesh from it.
 * Build adds trunk, limbs, head and hat to a single shape, which takes its name from the look.
 */
using Streethaul.Sim.Samples;

namespace Streethaul.Content.Samples;

/// <summary>The looks of people with guns. Their hats differ, so that they can be told apart from above.</summary>
static class ArmedLooks
{
    static readonly PersonLook gangster = new("Gangster", PersonBuild.Tall)
    {
        Skin = Color.Hex("e8b48c"),
        Hair = Color.Hex("211c1a"),
        Top = Color.Hex("c79a5b"),
        Bottom = Color.Hex("3b4150"),
        Shirt = Color.Hex("efece2"),
        HasCoat = true,
        Shoes = Color.Hex("2a2422"),
        HasFists = true,
        HeadgearColor = Color.Hex("d9cdb0"),
    };

    static readonly PersonLook policeman = new("PoliceMan", PersonBuild.Tall)
    {
        Skin = Color.Hex("cf9a70"),
        Hair = Color.Hex("4a2f20"),
        Top = Color.Hex("2f5fa8"),
        Bottom = Color.Hex("1f2c4a"),
        Shoes = Color.Hex("1c1c20"),
        HasFists = true,
        HeadgearColor = Color.Hex("1f2c4a"),
    };

    /// <summary>
    /// A new NpcId looks like a gangster until it gets a case here.
    /// </summary>
    public static PersonLook Of(NpcId character) => character == NpcId.PoliceMan ? policeman : gangster;

    public static Mesh Build(NpcId character)
    {
        var look = Of(character);
        var m = new BodyShape();
        TrunkShape.Add(m, look);
        LimbShape.Add(m, look);
        HeadShape.Add(m, look);
        // This has to agree with the choice in Of, or a hat would be made with the colours of the
        // other look.
        if (character == NpcId.PoliceMan)
            HatShape.AddPoliceCap(m, look);
        else
            HatShape.AddFedora(m, look);
        return m.ToMesh(look.Name);
    }
}
