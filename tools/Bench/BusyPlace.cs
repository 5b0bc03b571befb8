/*
 * Builds the scene that the benchmarks step and draw. Callers run Fill inside the app through
 * app.Do; it makes the ground, the camera, the plates and then the units one by one. Wait then
 * runs the caller's own frames until there is a mesh for finding paths. After that, each Walker
 * moves its unit and pulls the unit's plate along.
 */
namespace Bench;

/// <summary>A village with more going on than the game will ever show: 200 characters that walk and fight, 200 name plates, 1,000 known units.</summary>
sealed class BusyPlace(App app)
{
    const int Seen = 200, Known = 1000;
    /// <summary>
    /// The order matters, because Unit picks both model and animator by the last digit of i: 0 to 3
    /// get the hero's animator, 4 to 6 the person's and 7 to 9 the beast's.
    /// </summary>
    static readonly string[] s_models = ["gaia", "asura", "deva", "witch", "baker", "smith", "elder", "slime", "boar", "golem"];

    public void Fill()
    {
        var ground = new Node("Ground");
        ground.Add<Landscape>().Location = "places/village";
        ground.Add<Walkable>();
        new Node("Air").Add<Air>();
        new Node("Camera") { Tag = "MainCamera", Position = new(0, 16, -42), Angles = new(22, 0, 0) }.Add<Camera>();

        var plates = Assets.Get<Template>("GUI/Demo/Plates").Create();
        plates.Add<Canvas>().InWorld = true;
        var plate = Assets.Get<Template>("GUI/Demo/NamePlate");
        for (var i = 0; i < Known; i++) Unit(i, i < Seen ? plate.Create(plates) : null);
    }

    static void Unit(int i, Node? plate)
    {
        // The visible units are in front of the camera, the others all around.
        var at =
            i < Seen
                ? new Vector3(i % 20 * 2.2f - 21, 1.2f, i / 20 * 3.2f - 22)
                : new Vector3(Rand.Range(-90f, 90f), 1, Rand.Range(-90f, 90f));
        var node = new Node($"unit {i}") { Position = at, Angles = new(0, i * 37, 0) };
        var body = node.Add<CapsuleCollider>();
        (body.IsTrigger, body.Center) = (i % 10 == 0, Vector3.UnitY);
        node.Add<Agent>().Speed = 2 + i % 4;
        if (i < Seen)
        {
            node.Add<Figure>().Location = "models/" + s_models[i % s_models.Length];
            node.Add<Animator>().Location = i % 10 < 4 ? "Demo/Hero" : i % 10 < 7 ? "Demo/Person" : "Demo/Beast";
        }
        node.Add<Walker>().Plate = plate;
    }

    public void Wait(Action frame)
    {
        // Runs at least 30 frames and doesn't ask for the mesh during these; afterwards it goes on
        // while the mesh is null.
        for (var i = 0; i < 30 || !app.Do(() => Navigation.Mesh is not null); i++) frame();
    }

    sealed class Walker : Component
    {
        public Node? Plate;
        Vector3 _home;

        protected override void Started() => _home = Node.Position;

        protected override void Update()
        {
            var agent = Get<Agent>();
            // A chance of 1 in 100 per frame is a new goal about every 1.7 seconds at 60 frames a
            // second. Goals lie around _home rather than the present position, so units don't
            // drift away.
            if (Rand.Value < .01f) agent.SetDestination(_home + Rand.InSphere() * 4);
            // Units from 200 on have no animator. The limit is a squared speed: .01 stands for a
            // speed of 0.1.
            Find<Animator>()?.Set("run", agent.Velocity.LengthSquared() > .01f);
        }

        protected override void AfterUpdate()
        {
            if (Plate != null) Plate.Position = Node.Position + new Vector3(0, 2.1f, 0);
        }
    }
}
