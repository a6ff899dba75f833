// Components that templates already name. Delete a line when you write its class.
namespace UI;

