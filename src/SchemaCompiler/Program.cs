/*
 * Compiles a folder of .proto files into one C# file, and exits with 0 on success, 1 on a schema
 * error and 2 on wrong arguments.
 */
using Protocol;
using SchemaCompiler;

if (args is not [var schemaFolder, var outputFile])
{
    Console.Error.WriteLine("Usage: SchemaCompiler <folder of .proto files> <C# file to write>");
    return 2;
}

try
{
    var files = Directory.GetFiles(schemaFolder, "*.proto").Order(StringComparer.Ordinal);
    var schema = SchemaReader.Read(files.Select(file => (file, File.ReadAllText(file))));
    // The text is complete before the file is opened, so a schema error leaves the earlier output
    // untouched.
    File.WriteAllText(outputFile, CSharpWriter.Write(schema));
    return 0;
}
catch (FormatException fault)
{
    Console.Error.WriteLine(fault.Message);
    return 1;
}
