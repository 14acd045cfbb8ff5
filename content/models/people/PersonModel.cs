namespace Streethaul.Content;

/// <summary>Makes a person's mesh in the rest pose of its build.</summary>
public static class PersonModel
{
    public static Mesh Build(PersonLook look)
    {
        var m = new BodyShape();
        TrunkShape.Add(m, look);
        LimbShape.Add(m, look);
        HeadShape.Add(m, look);
        BagShape.Add(m, look);
        return m.ToMesh(look.Name);
    }
}
