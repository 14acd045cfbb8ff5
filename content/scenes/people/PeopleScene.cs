namespace Streethaul.Content;

/// <summary>Everybody side by side: a column for each look, a row for each of their movements.</summary>
static class PeopleScene
{
    const float Apart = 1.2f, RowsApart = 2.2f;

    public static void Fill(Scene scene)
    {
        var sun = scene.Create("Sun");
        sun.Transform.Rotation = Rotations.Look(new(0.35f, -0.72f, 0.5f));
        sun.Add<Sun>();
        var ground = new MeshBuilder();
        ground.Quad(new(-200, 0, -200), new(-200, 0, 300), new(200, 0, 300), new(200, 0, -200), Color.Hex("8b8f94"));
        scene.Create("Ground").Add<MeshRenderer>(r => (r.Mesh, r.Material) = (ground.ToMesh("Ground"), CityMaterials.Plain));

        var people = new ShownPeople(scene);
        var figures = People.Figures;
        for (var skin = 0; skin < figures.Count; skin++)
            for (var row = 0; row < figures[skin].Clips.Count; row++)
            {
                var place = Matrix4x4.CreateTranslation((skin - (figures.Count - 1) / 2f) * Apart, 0, row * RowsApart);
                var person = people.Add(skin, figures[skin].Clips[row].Name, seconds: skin * 0.37f);
                people.Place(person, Matrix4x4.CreateRotationY(Rotations.Radians(205)) * place);
            }

        var eye = scene.Create("Camera");
        eye.Transform.Place(new(0, 9.5f, -11.5f), Rotations.Look(new(0, -0.5f, 1)));
        eye.Add<Camera>(c => c.Effects = new ScreenEffects());
    }
}
