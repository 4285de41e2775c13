using Engine.Interaction;
using Engine.Rendering;
using Engine.Ui;

// What scripts may use of the engine's interface.
[assembly: ExportedTypes(typeof(UiRect), typeof(Alignment), typeof(Canvas), typeof(Group), typeof(Sprite), typeof(Texture))]
[assembly: ExportedTypes(typeof(Graphic), typeof(Text), typeof(Typeface), typeof(Image), typeof(RawImage), typeof(Shadow), typeof(Outline))]
[assembly: ExportedTypes(typeof(Control), typeof(Button), typeof(Toggle), typeof(Slider), typeof(InputField))]
[assembly: ExportedTypes(typeof(ScrollView), typeof(ListView), typeof(Padding))]
[assembly: ExportedTypes(typeof(WidgetEvent), typeof(WidgetEvent<bool>), typeof(WidgetEvent<float>), typeof(WidgetEvent<string>))]
[assembly: ExportedTypes(typeof(Input), typeof(Key), typeof(Focus), typeof(UiEvent))]
