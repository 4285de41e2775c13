using Engine.Content;
using Engine.Platform;
using Protocol;

// What scripts may use of the engine and the runtime. The client's own classes carry [Exported] instead.
[assembly: ExportedTypes(typeof(Node), typeof(Component), typeof(Transform), typeof(Asset), typeof(Operation))]
[assembly: ExportedTypes(typeof(Application), typeof(Screen), typeof(Time), typeof(Rng), typeof(Preferences))]
[assembly: ExportedTypes(typeof(Template), typeof(NodeCopies))]
[assembly: ExportedTypes(typeof(ErrorId), typeof(LogoutReason))]
