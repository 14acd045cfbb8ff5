using Streethaul.Sim.CrowdAnim;

namespace Streethaul.Content;

/// <summary>
/// All people side by side: a column for each look, a row for each animation. The two rows at the front show
/// how people can carry a bag. In the first row, their bones are scene objects, and the bag hangs on the hand's
/// bone or is a part of the person's mesh. In the second row, people are drawn like the rest of the crowd.
/// </summary>
static class PeopleScene
{
    const float ColumnDistance = 1.2f, RowDistance = 2.2f;

    static readonly Mesh bagMesh = MakeBag();

    public static void Fill(Scene scene)
    {
        PlainStage.AddSun(scene);
        PlainStage.AddAsphalt(scene);

        var people = new ShownPeople(scene);
        var figures = People.Figures;
        for (var skin = 0; skin < figures.Count; skin++)
            AddWithBones(scene, skin, PlaceOf(skin, -2));
        for (var skin = 0; skin < figures.Count; skin++)
            AddWithBag(scene, people, skin, PlaceOf(skin, -1));
        for (var skin = 0; skin < figures.Count; skin++)
            for (var row = 0; row < figures[skin].Clips.Count; row++)
            {
                var person = people.Add(skin, figures[skin].Clips[row].Name, seconds: skin * 0.37f);
                people.Place(person, PlaceOf(skin, row));
            }

        var camera = scene.Create("Camera");
        camera.Transform.Place(new(0, 10.5f, -15.5f), Rotations.Look(new(0, -0.5f, 1)));
        camera.Add<Camera>(c => c.Effects = new ScreenEffects());
    }

    static Matrix4x4 PlaceOf(int skin, int row) =>
        Matrix4x4.CreateRotationY(Rotations.Radians(205))
        * Matrix4x4.CreateTranslation((skin - (People.Figures.Count - 1) / 2f) * ColumnDistance, 0, row * RowDistance);

    static void AddWithBones(Scene scene, int skin, in Matrix4x4 place)
    {
        var person = scene.Create(PersonObjects.Of(skin));
        person.Transform.Place(place.Translation, Quaternion.CreateFromRotationMatrix(place));
        var body = person.Get<SkinRenderer>()!;
        if (skin % 2 == 0)
            scene.Create("Bag", body.Bones[(int)PersonBone.RightHand].Object).Add<MeshRenderer>(r =>
            {
                r.Mesh = bagMesh;
                r.Material = CityMaterials.Plain;
            });
        else
            MeshCombiner.CombineFast(body, body.Bones, [body.Mesh, BagInHand(body.Mesh!.BindPoses)], body.Mesh.BindPoses);
        var states = PeopleAnimatorController.States;
        PeopleAnimatorController.Show(person.Get<Animator>()!, states[skin % states.Count]);
    }

    static void AddWithBag(Scene scene, ShownPeople people, int skin, in Matrix4x4 place)
    {
        var bag = scene.Create("Bag");
        bag.Add<MeshRenderer>(r =>
        {
            r.Mesh = bagMesh;
            r.Material = CityMaterials.Plain;
        });
        if (skin % 2 == 0)
        {
            var person = people.Add(skin, "Walking", seconds: skin * 0.37f);
            people.Place(person, place);
            bag.Add<GPUAttachmentLink>().Attach(person, localBoneIndex: 0);
            return;
        }
        var model = scene.Create("Model");
        model.Transform.Place(place.Translation, Quaternion.CreateFromRotationMatrix(place));
        model.Add<GPUAnimationModel>(m =>
        {
            m.Template = PeopleAnimations.Skins.GetSkinData(skin)!.Template;
            m.TimeOffset = skin * 0.37f;
            m.AttachmentObject = bag;
            m.SetBone((int)PersonBone.RightHand);
            m.Play(AnimUtils.StringToHash("Walking"));
        });
    }

    /// <summary>The bag as a part of a person's mesh, moved with the right hand.</summary>
    static Mesh BagInHand(Matrix4x4[] bindPoses)
    {
        const int Hand = (int)PersonBone.RightHand;
        Matrix4x4.Invert(bindPoses[Hand], out var hand);
        return new Mesh
        {
            Positions = Array.ConvertAll(bagMesh.Positions, position => Vector3.Transform(position, hand)),
            Triangles = bagMesh.Triangles,
            Colors = bagMesh.Colors,
            Bones = [.. Enumerable.Repeat((byte)Hand, bagMesh.Positions.Length)],
            BindPoses = bindPoses,
        };
    }

    static Mesh MakeBag()
    {
        var bag = new MeshBuilder();
        bag.Box(new(-0.05f, -0.42f, -0.18f), new(0.05f, -0.12f, 0.18f), Color.Hex("3a6ea5"));
        return bag.ToMesh("Bag");
    }
}
