/*
 * Defines the guns and the bullet as templates, whose callbacks equip an object with its parts,
 * and registers them with the factories under their enum values. Both guns go through Add, which
 * builds what they have in common and then applies the values of the one gun.
 */
using Streethaul.Sim.Samples;

namespace Streethaul.Content.Samples;

/// <summary>Two guns, their bullets, and the factories that create them.</summary>
static class Guns
{
    public static Template Revolver { get; } = new(
        nameof(WeaponType.Revolver),
        o => Add(o, GunModels.Revolver, GunModels.RevolverMuzzle, w =>
        {
            w.weaponType = WeaponType.Revolver;
            w.maxAmmo = 6;
            w.fireRate = 0.45f;
            w.realodTime = 1.6f;
            w.shotSound = CombatSounds.Revolver;
        }));

    public static Template TommyGun { get; } = new(
        nameof(WeaponType.TommyGun),
        o => Add(o, GunModels.TommyGun, GunModels.TommyGunMuzzle, w =>
        {
            w.weaponType = WeaponType.TommyGun;
            w.maxAmmo = 30;
            w.fireRate = 0.1f;
            w.realodTime = 2;
            // The revolver doesn't set this, so it keeps the default of Weapon.
            w.speedPenaltyMultiplier = 0.6f;
            w.shotSound = CombatSounds.TommyGun;
        }));

    /// <summary>The bullet of people who are scene objects. Entities have bullets of their own.</summary>
    public static Template Bullet { get; } = new("Bullet", o =>
    {
        o.Add<MeshRenderer>(r =>
        {
            r.Mesh = GunModels.Tracer;
            // This material is shared with the bullets that are entities, so changing it alters
            // both kinds. The mesh and the speed are separate.
            r.Material = Bullets.Glow;
            r.CastsShadow = false;
        });
        o.Add<BulletBehaviour>(b => b.speed = 40);
    });

    /// <summary>
    /// Each key has to match the weaponType that its template sets on the Weapon.
    /// </summary>
    public static WeaponFactory AddWeaponFactory(SceneObject o) => o.Add<WeaponFactory>(f =>
    {
        f.weaponTemplates[WeaponType.Revolver] = Revolver;
        f.weaponTemplates[WeaponType.TommyGun] = TommyGun;
    });

    public static BulletFactory AddBulletFactory(SceneObject o) =>
        o.Add<BulletFactory>(f => f.bulletTemplates[BulletType.Default] = Bullet);

    /// <summary>
    /// The muzzle is a child of the gun, so the fire point follows the gun as it moves. It and the
    /// shells are created before the Weapon because its callback refers to them. As setUp runs
    /// last, a gun can override the common values, such as the reload sound.
    /// </summary>
    static void Add(SceneObject o, Mesh mesh, Vector3 muzzle, Action<Weapon> setUp)
    {
        o.Add<MeshRenderer>(r =>
        {
            r.Mesh = mesh;
            r.Material = CityMaterials.Plain;
        });
        var firePoint = o.Scene.Create("Muzzle", o).Transform;
        firePoint.LocalPosition = muzzle;
        var shells = CombatEffects.AddShells(o);
        o.Add<Weapon>(w =>
        {
            w.firePoint = firePoint;
            w.shellsVFX = shells;
            w.realodSound = CombatSounds.Reload;
            setUp(w);
        });
    }
}
