public sealed class FirstToNewDatapack : AbstractMainMenuDatapack;
