/*
 * Holds the table of people and derives a second person from each entry. The 20 characters fill
 * the first half of All, and InOtherClothes makes the second half by borrowing colours from
 * characters further down the table, so entry 20 + n is the other person of character n.
 * ColorsOfTop offers the colours for a top that can be repainted, and gives an empty list for a
 * uniform. Static fields are set in the order they are written, so the colours must stay above
 * characters, and characters above All.
 */
namespace Streethaul.Content;

/// <summary>The looks of all people in the streets. An index in this list is a person's skin index.</summary>
public static class PersonLooks
{
    /// <summary>
    /// Tones of skin. They are shared by several characters and also reach the second half of All,
    /// so changing one alters people beyond the entries that name it.
    /// </summary>
    static readonly Color
        pale = Color.Hex("f2c9a8"),
        fair = Color.Hex("e8b48c"),
        olive = Color.Hex("cf9a70"),
        tan = Color.Hex("b57a54"),
        brown = Color.Hex("8d5f43"),
        dark = Color.Hex("64412f");

    /// <summary>
    /// Colours of hair only. Clothes that are red or black have values of their own in the table.
    /// </summary>
    static readonly Color
        black = Color.Hex("211c1a"),
        chestnut = Color.Hex("4a2f20"),
        blond = Color.Hex("d2a95f"),
        red = Color.Hex("a9512a"),
        grey = Color.Hex("9a9a98"),
        white = Color.Hex("dcdad4");

    /// <summary>The colours that clothes can have beside their own.</summary>
    static readonly Color[] clothes =
    [
        Color.Hex("c4323a"), Color.Hex("e6b23a"), Color.Hex("4f9270"), Color.Hex("2f62b5"),
        Color.Hex("8cc0e0"), Color.Hex("c98fc4"), Color.Hex("ecebe4"), Color.Hex("3d4350"),
    ];

    /// <summary>
    /// The order counts twice: it fixes the index of each look, and it decides who lends colours to
    /// whom in InOtherClothes. Inserting an entry shifts both for those behind it, and removing one
    /// does too. Values left out fall back to the first name of their enum, so a plain entry has
    /// short hair, long sleeves, trousers, a bare head and no bag.
    /// </summary>
    static readonly PersonLook[] characters =
    [
        new("Orange jumper", PersonBuild.Tall) { Skin = fair, Hair = chestnut, Top = Color.Hex("e0633a"), Bottom = Color.Hex("3f5680") },
        new("Yellow dress", PersonBuild.Slight)
        {
            Skin = olive, Hair = black, Haircut = Haircut.Long, Top = Color.Hex("efc443"), Bottom = Color.Hex("efc443"),
            Sleeves = Sleeves.None, Legwear = Legwear.Skirt, Shoes = Color.Hex("c2455a"),
        },
        new("Grey suit", PersonBuild.Tall)
        {
            Skin = pale, Hair = grey, Top = Color.Hex("5a626e"), Bottom = Color.Hex("4d545f"), Shirt = Color.Hex("eeeeea"),
            Bag = Bag.Briefcase, BagColor = Color.Hex("6b4327"),
        },
        new("Green cardigan", PersonBuild.Stout)
        {
            Skin = fair,
            Hair = white,
            Haircut = Haircut.Bun,
            Top = Color.Hex("4f9270"),
            Bottom = Color.Hex("6b5470"),
            Shirt = Color.Hex("e9dfc9"),
            Legwear = Legwear.Skirt,
            Bag = Bag.Shopping,
            BagColor = Color.Hex("d8cfbd"),
        },
        new("Student", PersonBuild.Tall)
        {
            Skin = dark, Hair = black, Top = Color.Hex("3f8f8a"), Bottom = Color.Hex("8a8f98"), Shoes = Color.Hex("e9e7e0"),
            Sleeves = Sleeves.Short, Bag = Bag.Backpack, BagColor = Color.Hex("d9542f"),
        },
        new("Red coat", PersonBuild.Slight)
        {
            Skin = pale, Hair = blond, Haircut = Haircut.Bob, Top = Color.Hex("bf2f3c"), Bottom = Color.Hex("2d2f38"), HasCoat = true,
            Bag = Bag.Satchel, BagColor = Color.Hex("2d2f38"),
        },
        new("Builder", PersonBuild.Stout)
        {
            IsUniform = true,
            Skin = tan, Hair = black, Top = Color.Hex("f07a22"), Bottom = Color.Hex("39466b"), Bands = Color.Hex("f4f1a0"),
            Headgear = Headgear.Helmet, HeadgearColor = Color.Hex("f4d03a"),
        },
        new("Runner", PersonBuild.Slight)
        {
            Skin = brown, Hair = black, Haircut = Haircut.Ponytail, Top = Color.Hex("e4497f"), Bottom = Color.Hex("25262c"),
            Sleeves = Sleeves.None, Shoes = Color.Hex("9be04a"),
        },
        new("White shirt", PersonBuild.Stout)
        {
            Skin = olive,
            Hair = grey,
            Haircut = Haircut.Bald,
            Top = Color.Hex("ecebe4"),
            Bottom = Color.Hex("a08a6e"),
            Sleeves = Sleeves.Short,
        },
        new("Tourist", PersonBuild.Tall)
        {
            Skin = pale,
            Hair = red,
            Top = Color.Hex("5fb0dd"),
            Bottom = Color.Hex("cdb98c"),
            Sleeves = Sleeves.Short,
            Legwear = Legwear.Shorts,
            Headgear = Headgear.SunHat,
            HeadgearColor = Color.Hex("e6d3a1"),
            Bag = Bag.Satchel,
            BagColor = Color.Hex("4a3a2e"),
        },
        new("Headscarf", PersonBuild.Slight)
        {
            Skin = tan, Hair = black, Top = Color.Hex("7a5ea8"), Bottom = Color.Hex("4a3d66"), Legwear = Legwear.Skirt, HasCoat = true,
            Headgear = Headgear.Headscarf, HeadgearColor = Color.Hex("d9c7e6"),
        },
        new("Blue anorak", PersonBuild.Tall)
        {
            Skin = olive, Hair = black, Top = Color.Hex("2f62b5"), Bottom = Color.Hex("6a5a48"), HasCoat = true,
            Headgear = Headgear.Beanie, HeadgearColor = Color.Hex("e6a12c"),
        },
        new("Lilac blouse", PersonBuild.Slight)
        {
            Skin = fair,
            Hair = red,
            Haircut = Haircut.Long,
            Top = Color.Hex("c9a3d9"),
            Bottom = Color.Hex("35508a"),
            Shoes = Color.Hex("e9e7e0"),
        },
        new("Postman", PersonBuild.Tall)
        {
            IsUniform = true,
            Skin = brown, Hair = black, Top = Color.Hex("e8c02e"), Bottom = Color.Hex("27324f"),
            Headgear = Headgear.Cap, HeadgearColor = Color.Hex("27324f"), Bag = Bag.Satchel, BagColor = Color.Hex("27324f"),
        },
        new("Grandfather", PersonBuild.Stout)
        {
            Skin = pale, Hair = white, Top = Color.Hex("8a6a48"), Bottom = Color.Hex("565c50"), Shirt = Color.Hex("b8c7d6"),
            Headgear = Headgear.Cap, HeadgearColor = Color.Hex("6d6a62"),
        },
        new("Green skirt", PersonBuild.Slight)
        {
            Skin = dark,
            Hair = black,
            Haircut = Haircut.Bun,
            Top = Color.Hex("f3efe4"),
            Bottom = Color.Hex("2f9a5d"),
            Sleeves = Sleeves.Short,
            Legwear = Legwear.Skirt,
            Bag = Bag.Shopping,
            BagColor = Color.Hex("d9542f"),
        },
        new("Striped shorts", PersonBuild.Stout)
        {
            Skin = fair, Hair = chestnut, Top = Color.Hex("c4323a"), Bottom = Color.Hex("4a6fa5"), Bands = Color.Hex("f0eee6"),
            Sleeves = Sleeves.Short, Legwear = Legwear.Shorts, Headgear = Headgear.Cap, HeadgearColor = Color.Hex("c4323a"),
        },
        new("Office blouse", PersonBuild.Slight)
        {
            Skin = olive,
            Hair = chestnut,
            Haircut = Haircut.Bob,
            Top = Color.Hex("2b3a55"),
            Bottom = Color.Hex("2b3a55"),
            Shirt = Color.Hex("f3efe4"),
            Bag = Bag.Briefcase,
            BagColor = Color.Hex("b5482f"),
        },
        new("Black coat", PersonBuild.Stout)
        {
            Skin = brown, Hair = grey, Haircut = Haircut.Bob, Top = Color.Hex("33343a"), Bottom = Color.Hex("7c2f3f"), HasCoat = true,
            Legwear = Legwear.Skirt, Bag = Bag.Satchel, BagColor = Color.Hex("a8824e"),
        },
        new("Hiker", PersonBuild.Tall)
        {
            Skin = fair,
            Hair = blond,
            Haircut = Haircut.Ponytail,
            Top = Color.Hex("7fae3c"),
            Bottom = Color.Hex("7a6a50"),
            Shoes = Color.Hex("7a4a26"),
            Bag = Bag.Backpack,
            BagColor = Color.Hex("2d4f78"),
        },
    ];

    /// <summary>
    /// Each character appears twice, the second time as another person in
    /// other clothes: with half as many looks, one would often see twins.
    /// </summary>
    public static readonly IReadOnlyList<PersonLook> All = [.. characters, .. characters.Select(InOtherClothes)];

    /// <summary>
    /// The colours in which people wear this top. With its own there are eight, as the one that resembles it most is left out. A uniform
    /// has only its own.
    /// </summary>
    public static IReadOnlyList<Color> ColorsOfTop(PersonLook look) =>
        look.IsUniform ? [] : [look.Top, .. clothes.OrderByDescending(color => Difference(color, look.Top)).SkipLast(1)];

    /// <summary>
    /// ColorsOfTop sorts the eight clothes colours by this distance, the farthest first, and drops
    /// the last, which is the nearest. The top of "Striped shorts" is itself one of the eight, so
    /// its distance is 0 and it is the one dropped. Without that step the same red would be offered
    /// twice.
    /// </summary>
    static float Difference(Color a, Color b) => Vector4.Distance(a.ToVector(), b.ToVector());

    /// <summary>
    /// Makes another person of a character, with skin, hair and clothes of others in the list. Uniforms and striped clothes keep their
    /// colours.
    /// </summary>
    static PersonLook InOtherClothes(PersonLook look, int number)
    {
        // Reads the table as a ring. For "Hiker", number 19, Other(7) is entry 26 % 20 = 6,
        // "Builder". A distance that is a multiple of the table's length would return the person
        // itself, so check 3, 5, 7 and 11 when the number of characters changes.
        PersonLook Other(int away) => characters[(number + away) % characters.Length];
        // Skin and hair come from the same character, so the two always form a pair that is
        // already in the table. Build, haircut and the cut of the clothes stay. The name gets an
        // ending because PersonModel passes it on as the name of the mesh.
        var otherPerson = look with { Name = look.Name + ", other", Skin = Other(7).Skin, Hair = Other(7).Hair };
        // These people change only their skin, hair and name. The test for a uniform covers
        // "Builder" and "Postman", and the one for bands adds "Striped shorts", whose top has to
        // go on matching its stripes.
        if (look.IsUniform || look.Bands is not null)
            return otherPerson;
        // Equal colours are the only sign of a dress, whatever the legwear: "Office blouse" wears
        // trousers but counts as one too. PersonModel.Paint uses the same test, so both parts must
        // stay equal here to be painted together later.
        var isDress = look.Top == look.Bottom;
        // Top, bottom and bag take their colours from three different characters, so that nobody's
        // whole outfit is copied. "Orange jumper", number 0, gets the top of "Green cardigan" (3)
        // and the trousers' colour of "Blue anorak" (11). The bag's colour is set even for people
        // without a bag. Shoes, shirt and headgear keep their colours.
        return otherPerson with { Top = Other(3).Top, Bottom = isDress ? Other(3).Top : Other(11).Bottom, BagColor = Other(5).Top };
    }
}
