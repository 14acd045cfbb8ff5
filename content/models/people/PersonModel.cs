namespace Streethaul.Content;

/// <summary>Makes a person's mesh in the rest pose of its build.</summary>
public static class PersonModel
{
    public static Mesh Build(PersonLook look)
    {
        look = Paint(look);
        var m = new BodyShape();
        TrunkShape.Add(m, look);
        LimbShape.Add(m, look);
        HeadShape.Add(m, look);
        BagShape.Add(m, look);
        return m.ToMesh(look.Name);
    }

    /// <summary>Makes the top a painted surface, and the skirt of a dress too, so that each person can wear it in another colour.</summary>
    static PersonLook Paint(PersonLook look)
    {
        var painted = look.Top.WithAlpha(Surface.Painted);
        return look with { Top = painted, Bottom = look.Bottom == look.Top ? painted : look.Bottom };
    }
}
